using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;

namespace Quillfern.GameBase.Lobby.Hub;

/// <param name="About">The place in the lobby that the words are about.</param>
/// <param name="Said">Called when the player can read the words.</param>
/// <param name="IsTrue">
/// Whether the words are still true when the player can read them, which may be long after they were wanted. Null if they always are.
/// </param>
public sealed record PassingWords(HudPlace About, Text Text, Action? Said = null, Func<bool>? IsTrue = null);

public static class HubEvents
{
    /// <summary>Raised when the lobby's cards have to wait until a new player has been welcomed.</summary>
    public static readonly Event OnCardsHeldBack = new();

    /// <summary>Raised when a new player has been welcomed.</summary>
    public static readonly Event OnIntroDone = new();

    /// <summary>Raised when the cards that were held back for a new player may appear, one after the other.</summary>
    public static readonly Event OnCardsDealt = new();

    /// <summary>Raised when the player has chosen a cup from a list, with what a seat there costs.</summary>
    public static readonly Event<Tournament, long> OnCupWanted = new();

    /// <summary>Raised when Mr Halvestra should make a short remark.</summary>
    public static readonly Event<PassingWords> OnWordsWanted = new();

    /// <summary>
    /// Raised with true when Pembrik appears with a letter in the lobby, and with false when he has left it. Meanwhile, he isn't at his
    /// letter box.
    /// </summary>
    public static readonly Event<bool> OnPembrikBusy = new();
}
