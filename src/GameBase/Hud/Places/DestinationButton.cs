using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Tables;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>
/// A button that leads to a place in the game. While the player can't go there, the button is disabled and says why. If there is no such
/// place, the button is hidden.
/// </summary>
public sealed class DestinationButton : Button
{
    private readonly Func<Destination?> m_Destination;

    public DestinationButton(string picture, Text text, Func<Destination?> destination, float type = 36) : base(picture, text, static () => { }, type)
    {
        m_Destination = destination;
        Words = text;
    }

    /// <summary>The button's text while the player can go there.</summary>
    public Text Words
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    /// <summary>The icon beside this text. Null for none.</summary>
    public string? OpenIcon
    {
        get;
        init
        {
            field = value;
            Refresh();
        }
    }

    /// <summary>
    /// Events after which the player may be able to go there, or no longer be able to, while the button is visible. Joining and leaving
    /// tables always counts.
    /// </summary>
    public IEnumerable<IEvent> Follows { get; init; } = [];

    /// <summary>Closes the popup that contains the button. Called just before the player is led to the destination.</summary>
    public Action? Leave { get; init; }

    /// <summary>Updates the button and returns the current destination.</summary>
    public Destination? Refresh()
    {
        var destination = m_Destination();
        (Active, Interactable, Text) = (destination is not null, destination is { Closed: null }, destination?.Closed ?? Words);
        if (OpenIcon is not null) Icon = Interactable ? OpenIcon : null;
        return destination;
    }

    protected override void OnEnable()
    {
        foreach (var happening in (IEnumerable<IEvent>)[GamesControllerEvents.OnGameStarted, GamesControllerEvents.OnGameRemoved, .. Follows])
            HearAny(happening, () => Refresh());
        // The button may have been hidden for a while, for example in a popup that waited.
        Refresh();
    }

    /// <summary>Checks again whether the player can go there, since that may have changed after the button was last updated.</summary>
    protected override void OnPress()
    {
        if (Refresh() is not { Closed: null } destination) return;
        Leave?.Invoke();
        destination.Go();
    }
}
