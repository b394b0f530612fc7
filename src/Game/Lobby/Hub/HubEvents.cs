using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Lobby.Hub;

public static class HubEvents
{
    /// <summary>The cards of the lobby wait until somebody has been welcomed.</summary>
    public static readonly Event OnCardsHeldBack = new();

    /// <summary>The games' cards come, one after the other.</summary>
    public static readonly Event OnCardsDealt = new();

    /// <summary>Mr Halvestra is to say one sentence in passing.</summary>
    public static readonly Event<Text> OnWordsWanted = new();
}
