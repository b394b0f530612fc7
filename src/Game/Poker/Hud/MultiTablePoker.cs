using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Hud;

/// <summary>The tile that leads to an open poker table. It shows the player's cards at that table.</summary>
public sealed class MultiTablePoker : MultiTableSelectable
{
    private const float FADED = 0.45f, SECONDS_OF_PRAISE = 3;

    /// <summary>How far each number of the countdown moves, and how long it stays.</summary>
    private const float COUNT_WAY = 10, COUNT_SECONDS = 0.33f, COUNT_STAYS = 0.6f;

    private readonly PokerGame m_Game;
    private readonly PokerTable m_Table;
    private readonly string m_CardBack;
    private readonly TileCard[] m_Cards = [new(0), new(0.1f)];
    private readonly SeatDots m_Seats = new();
    private readonly Label m_Left = new("", TextLook.Light, 52);

    /// <summary>
    /// Whether the player's cards lie in front of them. True from the deal, or from joining the table, until the cards are taken away.
    /// </summary>
    private bool m_IsDealt;

    /// <summary>Whether the player has just won a hand.</summary>
    private bool m_HasWon;
    private Routine? m_Praise;

    /// <summary>Seconds until the first hand is dealt. Null if no countdown is running.</summary>
    private int? m_Countdown;

    public MultiTablePoker(PokerGame game) : base(game)
    {
        (m_Game, m_Table, m_CardBack) = (game, game.Table, TableLook.Of(game.Tournament).CardBackName);
        Picture.Add(m_Cards);
        Picture.Add(m_Seats, m_Left);
        Subscribe(game.Events);
        ShowTurn();
    }

    protected override bool KeepsClock => true;

    protected override bool IsAskingForChips => m_Table.Seats.User is { IsRebuying: true };

    protected override (string, Colour)? Word => m_Table.Seats.User is { IsAway: true } ? ("AWAY", "#9AA3B0") : m_HasWon ? ("WINNER", "#FFD04F") : null;

    public override void Update()
    {
        base.Update();
        int? left = m_Table.BeginsAt is { } start ? (int)Math.Ceiling(Math.Max(0, start - Stage.Current.Time.Real)) : null;
        if (left == m_Countdown) return;
        m_Countdown = left;
        Count();
        Refresh();
    }

    /// <summary>
    /// Brings the table onto the screen and ends the player's absence there. If the table comes onto the screen without a press, the player
    /// stays absent.
    /// </summary>
    protected override void OnPress()
    {
        base.OnPress();
        if (m_Table.Seats.User is { IsAway: true } && !m_Game.IsFinished) m_Game.Decisions.ImBack();
    }

    protected override void ShowPicture()
    {
        if (IsSelected) m_HasWon = false;
        var user = m_Table.Seats.User;
        // A cup waits for missing players only until it begins.
        var isShort = m_Table.Tournament.IsKnockout ? !m_Table.HasBegun : m_Table.Seats.Players.Count < m_Table.Tournament.Template.MinPlayersRequired;
        var isWaiting = user is not null && (isShort || m_Countdown is not null);
        (m_Seats.Active, m_Left.Active) = (isWaiting && m_Countdown is null, isWaiting && m_Countdown is not null);
        m_Seats.Show(m_Table.Seats.Players.Count, m_Table.Seats.Size);
        m_Left.Text = $"{m_Countdown}";
        ShowCards(isWaiting ? null : user);
    }

    private void Subscribe(PokerEvents events)
    {
        Hear(events.OnInitRoom, (_, _) => SetDealt(true));
        Hear(events.OnDealCards, (step, _) => step.WhenOver(() => SetDealt(true)));
        HearAny(events.OnMove, Refresh);
        HearAny(events.OnRebuyOffered, Refresh);
        HearAny(events.OnRebuyActivated, Refresh);
        Hear(events.OnPlayerIsAway, (_, player) => ShowTurnOf(player));
        Hear(events.OnPlayerIsBack, ShowTurnOf);
        HearAny(events.OnNewHandStarted, Refresh);
        Hear(events.OnDevideWin, (step, division) =>
        {
            Praise(division.Winners.Any(static winner => winner.Player is { IsClientUser: true }));
            step.WhenOver(() => SetDealt(false));
        });
    }

    /// <summary>
    /// Updates the clock on the tile when the player goes away or comes back. A player who comes back during their turn still has the
    /// remaining time.
    /// </summary>
    private void ShowTurnOf(PokerPlayerData player)
    {
        if (player.IsClientUser) ShowTurn();
    }

    private void SetDealt(bool isDealt)
    {
        m_IsDealt = isDealt;
        Refresh();
    }

    private void Praise(bool hasWon)
    {
        m_Praise?.Stop();
        m_HasWon = hasWon;
        Refresh();
        if (m_HasWon) m_Praise = this.DelayedAction(() => Praise(hasWon: false), SECONDS_OF_PRAISE);
    }

    /// <summary>Lets the number of the countdown come in from above, and leave downwards before the next one comes.</summary>
    private void Count()
    {
        Tween.Kill(m_Left);
        (m_Left.Y, m_Left.Alpha) = (0, 1);
        if (m_Countdown is null) return;
        (m_Left.Y, m_Left.Alpha) = (COUNT_WAY, 0);
        m_Left.TweenY(0, COUNT_SECONDS, Ease.OutQuad);
        m_Left.TweenAlpha(1, 0.1f, Ease.OutQuad);
        m_Left.TweenY(-COUNT_WAY, COUNT_SECONDS, Ease.InQuad).Delay(COUNT_STAYS);
        m_Left.TweenAlpha(0, 0.1f, Ease.InQuad).Delay(COUNT_STAYS + COUNT_SECONDS - 0.1f);
    }

    private void ShowCards(PokerPlayerData? user)
    {
        var cards = m_IsDealt && user is not null ? user.UserCards : [];
        var isIn = m_IsDealt && user is { HasCards: true };
        var (width, apart, turn) = IsLarge ? (64, 24, 7) : (50, 19, isIn ? 7 : 3);
        for (var i = 0; i < m_Cards.Length; i++)
        {
            var side = i == 0 ? -1 : 1;
            m_Cards[i].Active = user is not null;
            m_Cards[i].Put(
                (i < cards.Count ? PokerCardView.PictureOf(cards[i]) : null) ?? m_CardBack, width, isIn ? 1 : FADED, side * apart, -side * turn);
        }
    }

    /// <summary>A card on the tile. It turns over to show its other side, and moves aside when the player folds.</summary>
    /// <param name="delay">Seconds after which the card begins to turn over.</param>
    private sealed class TileCard(float delay) : Image
    {
        private const float TURN_SECONDS = 0.16f, FOLD_SECONDS = 0.33f;

        private (string Face, float Width, float Alpha, float X, float Rotation) m_Put;

        public void Put(string face, float width, float alpha, float x, float rotation)
        {
            var before = m_Put;
            m_Put = (face, width, alpha, x, rotation);
            if (m_Put == before) return;
            if (width != before.Width)
            {
                // The tile itself has changed its size at once.
                Tween.Kill(this);
                this.Show(face);
                (Size, Scale, Alpha, X, Rotation) = (new Vector2(width, 0), Vector2.One, alpha, x, rotation);
                return;
            }
            if (face != before.Face) TurnOver();
            this.TweenAlpha(alpha, FOLD_SECONDS, Ease.Linear).Replacing();
            this.TweenX(x, FOLD_SECONDS, Ease.OutQuad).Replacing();
            this.TweenRotation(rotation, FOLD_SECONDS, Ease.OutQuad).Replacing();
        }

        private void TurnOver() => this.TweenScale(new Vector2(0, 1), TURN_SECONDS, Ease.InQuad).Delay(delay).Replacing().OnComplete(() =>
        {
            this.Show(m_Put.Face);
            this.TweenScale(1, TURN_SECONDS, Ease.OutQuad).Replacing();
        });
    }
}
