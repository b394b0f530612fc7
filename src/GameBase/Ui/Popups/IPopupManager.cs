namespace Quillfern.GameBase.Ui;

/// <summary>Arguments for a popup. They determine the popup's class, so that it needn't be named in a call of Show.</summary>
public interface IPopupArguments<TPopup> where TPopup : BasePopup, new()
{
    /// <summary>
    /// Whether the popup is about the table on the screen, such as the question whether to leave it. If nothing else is open, the popup lies
    /// over that table: it waits there while the player looks at another one, and ends with it. All other popups outlive the table.
    /// </summary>
    bool IsAboutTable => false;

    /// <summary>
    /// Whether the popup is hidden during the player's turns at a table, although the player has opened what it belongs to. Popups that nobody
    /// has asked for are hidden then, too.
    /// </summary>
    bool IsHiddenInTurns => false;
}

/// <summary>Manages the popups of the whole game, or those of one table.</summary>
public interface IPopupManager
{
    bool IsAPopupOpen { get; }

    void Show<TPopup>() where TPopup : BasePopup, new();
    void Show<TPopup>(IPopupArguments<TPopup> arguments) where TPopup : BasePopup, new();
    void Hide<TPopup>() where TPopup : BasePopup;
    bool IsPopupOpen<TPopup>() where TPopup : BasePopup;

    /// <summary>Closes the popups in which the player is choosing another table.</summary>
    /// <returns>An action that opens the last of these popups again. Null if none was open.</returns>
    Action? PutOffChoice();
}
