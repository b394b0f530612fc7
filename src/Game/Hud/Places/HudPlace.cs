namespace Quillfern.Game.Hud.Places;

/// <summary>Where things stand around the lobby's cards, and beside a table. In tall windows the first ones make a row, in this order.</summary>
public enum HudPlace
{
    Wheel,
    Bank,
    Cart,
    Dog,
    Notices,
    Tent,
    Door,

    /// <summary>Pembrik sits on the letter box.</summary>
    LetterBox,

    /// <summary>The three along the lower edge of the lobby.</summary>
    Club,
    Board,
    Blackjack,

    /// <summary>Beside the menu; at a table beside the talk.</summary>
    Friends,

    /// <summary>Under the purse.</summary>
    League,

    /// <summary>Tabs at the counters.</summary>
    FreeChips,
    FreeBoardMoney,

    /// <summary>In the lower left corner of a table.</summary>
    Chat,
    Emoticons,
}
