using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Blackjack.Table;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;

namespace Quillfern.Game.Blackjack.Hud;

/// <summary>The tile that leads to an open blackjack table. It shows the player's first two cards at that table.</summary>
public sealed class MultiTableBlackjack : MultiTableSelectable
{
    private const float FADED = 0.45f;

    private readonly BlackjackTable m_Table;
    private readonly Picture m_Back;
    private readonly Image m_Lock =
        new("icons/lock", 38) { Name = "PrivateTable", Anchor = Anchors.TopLeft, Pivot = Anchors.Centre, Position = new Vector2(16, -16) };

    /// <summary>
    /// The text key for what the player has won in the last round. Empty if they haven't won, have already seen the result, or the next
    /// round has begun.
    /// </summary>
    private string m_Result = "";

    public MultiTableBlackjack(BlackjackGame game) : base(game)
    {
        (m_Table, m_Back) = (game.Table, TableLook.Of(game.Tournament).CardBack);
        Add(m_Lock);
        Subscribe(game.Events);
        ShowTurn();
    }

    protected override (string, Colour)? Word => m_Result.Length > 0 && !IsSelected ? (m_Result, "#FFD04F") : null;

    protected override void ShowPicture()
    {
        foreach (var old in Picture.Children.ToArray()) old.DestroyNow();
        if (IsSelected) m_Result = "";
        var cards = m_Table.HandsOf(m_Table.Seats.UserSeat).FirstOrDefault()?.cards ?? [];
        var (width, apart, turn) = IsLarge ? (64, 24, 7) : (50, 19, 7);
        for (var i = 0; i < 2; i++)
            Picture.Add(new Image(i < cards.Count && PokerCardView.PictureOf(cards[i]) is { } face ? Stage.Current.Host.Pictures[face] : m_Back)
            { Size = new Vector2(width, 0), X = i == 0 ? -apart : apart, Rotation = i == 0 ? turn : -turn });
        Picture.Alpha = cards.Count > 0 ? 1 : FADED;
        m_Lock.Active = m_Table.IsPrivate && IsSelected;
    }

    private void ShowResult(string result)
    {
        m_Result = result;
        Refresh();
    }

    private void Subscribe(BlackjackEvents events)
    {
        Hear(events.OnAskBet, (_, _) => ShowResult(""));
        // After a lost connection, the next round may have begun.
        Hear(events.OnInitRoom, (_, _) => ShowResult(""));
        Hear(events.OnInitRound, (step, _) => step.WhenOver(Refresh));
        Hear(events.OnEndRound, (_, hands) =>
        {
            var won = hands.FirstOrDefault(hand => hand.playerIndex == m_Table.Seats.UserSeat && hand.amountWon > hand.amountBet);
            ShowResult(won is null ? "" : won.blackjack ? "BLACKJACK" : "WINNER");
        });
    }
}
