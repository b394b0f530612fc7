using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Tables;

namespace Quillfern.Game.Hud.Places;

/// <summary>Leads somewhere. While the player can't go there it says why, and it is away where there is nothing to go to.</summary>
public sealed class DestinationButton : Button
{
    private readonly Func<Destination?> m_Destination;

    public DestinationButton(string picture, Text text, Func<Destination?> destination, float type = 36) : base(picture, text, static () => { }, type)
    {
        m_Destination = destination;
        Words = text;
    }

    /// <summary>What the button says while the way is open.</summary>
    public Text Words
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    /// <summary>The icon beside these words. Null for none.</summary>
    public string? OpenIcon
    {
        get;
        init
        {
            field = value;
            Refresh();
        }
    }

    /// <summary>What may open or close the way while the player looks at it, beside the tables at which he sits.</summary>
    public IEnumerable<IHeard> Follows { get; init; } = [];

    /// <summary>Closes what the player leaves.</summary>
    public Action? Leave { get; init; }

    /// <summary>Shows how it is now.</summary>
    public Destination? Refresh()
    {
        var destination = m_Destination();
        (Active, Interactable, Text) = (destination is not null, destination is { Closed: null }, destination?.Closed ?? Words);
        if (OpenIcon is not null) Icon = Interactable ? OpenIcon : null;
        return destination;
    }

    protected override void OnEnable()
    {
        foreach (var happening in (IEnumerable<IHeard>)[GamesControllerEvents.OnGameStarted, GamesControllerEvents.OnGameRemoved, .. Follows])
            HearAny(happening, () => Refresh());
        // It may have waited for its popup to come into sight.
        Refresh();
    }

    /// <summary>Much may have happened since it was made.</summary>
    protected override void OnPress()
    {
        if (Refresh() is not { Closed: null } destination) return;
        Leave?.Invoke();
        destination.Go();
    }
}
