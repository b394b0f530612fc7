namespace Quillfern.GameBase.Ui;

/// <summary>The kinds of popups, from the player's view.</summary>
public enum PopupKind
{
    /// <summary>A panel in which the player reads or chooses something. It slides in.</summary>
    Window,

    /// <summary>A text that the player has to read before anything else. It slides in, and stays above the popups that open later.</summary>
    Message,

    /// <summary>Something that makes its own entrance over what is there, such as a reward, a banner or a side game.</summary>
    Scene,

    /// <summary>A place of its own, which covers the whole screen and makes its own entrance.</summary>
    Screen,
}
