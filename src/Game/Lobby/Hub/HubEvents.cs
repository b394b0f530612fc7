using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Hud.Places;

namespace Quillfern.Game.Lobby.Hub;

/// <param name="About">Where the place is of which he speaks.</param>
/// <param name="Said">Called when the player can read it.</param>
public sealed record PassingWords(HudPlace About, Text Text, Action? Said = null)
{
    /// <summary>He says them now.</summary>
    internal bool MarkAsSaid()
    {
        Said?.Invoke();
        return true;
    }
}

public static class HubEvents
{
    /// <summary>The cards of the lobby wait until somebody has been welcomed.</summary>
    public static readonly Event OnCardsHeldBack = new();

    /// <summary>The games' cards come, one after the other.</summary>
    public static readonly Event OnCardsDealt = new();

    /// <summary>Mr Halvestra is to say one sentence in passing.</summary>
    public static readonly Event<PassingWords> OnWordsWanted = new();
}
