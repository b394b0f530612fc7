namespace Quillfern.GameBase.Hud.Places;

/// <summary>
/// The positions of the buttons around the lobby's cards and beside a table. In tall windows of the lobby, the buttons from
/// <see cref="Wheel"/> to <see cref="LetterBox"/> stand in a row, in this order.
/// </summary>
public enum HudPlace
{
    Wheel,
    Bank,
    Cart,
    Dog,
    Notices,
    Tent,
    Door,

    /// <summary>The letter box, on which Pembrik sits.</summary>
    LetterBox,

    /// <summary>
    /// This position and the next two are at the lower edge of the lobby. At a table, the club's button is beside the one for friends.
    /// </summary>
    Club,
    Board,
    Blackjack,

    /// <summary>In the lobby beside the menu, at a table beside the chat.</summary>
    Friends,

    /// <summary>Below the counters.</summary>
    League,

    /// <summary>This position and the next one are tabs below the counters.</summary>
    FreeChips,
    FreeBoardMoney,

    /// <summary>This position and the next one are in the lower left corner of a table.</summary>
    Chat,
    Emoticons,
}
