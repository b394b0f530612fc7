using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Tables;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Poker.Hud;

/// <summary>
/// The player's controls at one table, which lie over its view. The lower right corner offers what the player can do now: answer, choose an
/// answer in advance, show their cards, return after an absence, or look at the last hand.
/// </summary>
public sealed class PokerHud : Node
{
    /// <summary>
    /// Seconds until "Last hand played" appears where the answers have been. By then, no late press is on its way to one of them.
    /// </summary>
    private const float AFTER_ANSWERS = 2.5f;

    /// <summary>
    /// Seconds until "Last hand played" appears after a hand in which nobody has shown their cards. The next hand usually begins earlier, and
    /// would take the button away at once.
    /// </summary>
    private const float AFTER_UNSEEN_HAND = 5;

    private readonly PokerGame m_Game;
    private readonly PokerDecisionView m_Decision;
    private readonly PreDecisions m_PreDecisions;
    private readonly ShowCardsView m_ShowCards = new();
    private readonly AnswerStrip m_ComeBack = new(), m_LastHand = new() { TakesFocusFirst = false };
    private readonly AwayNotice m_AwayNotice;

    /// <summary>The pause after the player has come back, in which a press was probably the second one on "I'm back".</summary>
    private readonly Haste m_Returned = new();

    /// <summary>Shows "Last hand played". Null unless the button is about to appear.</summary>
    private Routine? m_LastHandComes;

    private PokerTurnStartData? m_Turn;
    private bool m_IsHandRunning;

    /// <summary>The number of the hand, and how many table cards were open, when the connection was lost.</summary>
    private int m_HandBefore, m_CardsBefore;

    /// <summary>The player's cards when the connection was lost.</summary>
    private PokerCardData[] m_OwnBefore = [];

    /// <summary>Whether the player's turn has begun and their move hasn't been shown yet, so that there is nothing to choose in advance.</summary>
    private bool m_IsAsked;

    /// <summary>Whether an answer chosen in advance has been sent, but not shown at the table yet.</summary>
    private bool m_HasAnswered;

    /// <summary>
    /// The largest bet of the round when the cards were dealt or the last turn began, even if its player has left since. Before the flop,
    /// that is at least the big blind, even if the player who had to pay the big blind had fewer chips.
    /// </summary>
    private long m_LargestBet;

    public PokerHud(PokerGame game)
    {
        m_Game = game;
        (Stretch, Haste) = (0, m_Returned);
        var isAllInOrFold = game.Tournament.Template.IsAllInOrFold;
        m_PreDecisions = new(isAllInOrFold);
        m_Decision = new(m_PreDecisions.Dearer) { IsAllInOrFold = isAllInOrFold };
        m_AwayNotice = new(isSeatKept: game.Tournament.IsKnockout);
        m_ComeBack.Add(new Button("ui/btn_green", Text.Key("IM_BACK"), game.Decisions.ImBack, 34) { Name = "BackButton" });
        m_LastHand.Add(new Button("ui/btn_naked", Text.Key("PREVIOUS_HAND"), () => LastHandResult.Show(game.Table), 30) { Name = "LastHandButton" });
        Add(m_AwayNotice, m_LastHand, m_ComeBack, m_ShowCards, m_PreDecisions, m_Decision);
        m_Decision.PlayerAction += Answer;
        m_Decision.Refused += game.Events.DecisionRefused;
        m_ShowCards.Answered += game.Decisions.ShowCards;
        m_ShowCards.Missed += () => game.Events.CardsChosen(false);
        Subscribe(game.Events);
    }

    private PokerPlayerData? User => m_Game.Table.Seats.User;

    /// <summary>The chips that a call would cost the player now.</summary>
    private long CallNow
    {
        get
        {
            if (User is not { } user) return 0;
            var largest = Math.Max(m_LargestBet, m_Game.Table.Seats.Players.Max(static player => player.CurrentBetAmount));
            return Math.Min(user.UserChips, largest - user.CurrentBetAmount);
        }
    }

    /// <summary>
    /// Whether another player in the hand can still bet. If nobody can, answers chosen in advance that cost chips are cancelled, and the
    /// player has to decide again.
    /// </summary>
    private bool HasOpponentWithChips => m_Game.Table.Seats.Players.Any(static player => player is { IsClientUser: false, HasCards: true, UserAllIn: false });

    private void Subscribe(PokerEvents events)
    {
        Hear(events.OnInitRoom, (_, room) =>
        {
            if (!Active) GoOn(room);
            m_IsHandRunning = User is { HasCards: true };
            StartTurn(room.turnData);
        });
        Hear(events.OnInterrupted, Wait);
        HearAny(events.OnNewHandStarted, EndHand);
        HearAny(events.OnDealCards, () =>
        {
            (m_IsHandRunning, m_LargestBet) = (true, m_Game.Table.BigBlind);
            Refresh();
        });
        Hear(events.OnTurnStart, (_, turn, _) => StartTurn(turn));
        Hear(events.OnMove, (_, move, player) =>
        {
            if (player.IsClientUser) m_IsAsked = m_HasAnswered = false;
            else if (move.type == PokerPlayer.Action.RAISE) m_PreDecisions.TakeBackCall();
            Refresh();
        });
        HearAny(events.OnNewRound, () =>
        {
            m_LargestBet = 0;
            Refresh();
        });
        HearAny(events.OnPlayerCardsRevealed, EndHand);
        Hear(events.OnShowOrHideCards, (_, asked, player) =>
        {
            EndHand();
            if (player is not { IsClientUser: true } || m_Game.Table.Queue.InstantAnimation || m_Game.IsClosing) return;
            m_ShowCards.Show(asked.time);
            Refresh();
        });
        Hear(events.OnDevideWin, (_, division) =>
        {
            EndHand();
            if (division.IsUnseen && m_LastHandComes is not null) BringLastHand(AFTER_UNSEEN_HAND);
        });
        HearAny(events.OnPlayerIsAway, Refresh);
        Hear(events.OnPlayerIsBack, player =>
        {
            if (player.IsClientUser)
            {
                m_Returned.Begin(Haste.LONG);
                AskUser();
            }
            Refresh();
        });
        Hear(events.OnChipsUpdated, CorrectOffer);
        Hear(events.OnBlockDecisionInputExceptForAction, action => m_Decision.AllowedAction = action);
        Hear(events.OnTurnOver, () =>
        {
            m_Turn = null;
            Refresh();
        });
    }

    /// <summary>Hides all controls while the connection is lost. They keep what the player has chosen.</summary>
    private void Wait()
    {
        if (!Active) return;
        (m_HandBefore, m_CardsBefore) = (m_Game.Table.HandNumber, m_Game.Table.TableCards.Count);
        m_OwnBefore = [.. User?.UserCards ?? []];
        m_LastHandComes?.Stop();
        m_LastHandComes = null;
        Active = false;
    }

    /// <summary>Shows the controls again, and cancels what the player has chosen if it no longer fits.</summary>
    private void GoOn(PokerRoomData room)
    {
        // Another answer may now be where a press was aimed.
        m_Returned.Begin(Haste.LONG);
        Active = true;
        m_ShowCards.Hide();
        // After a failure of the server, the next hand may have the number of the one that was interrupted.
        var isSameHand = room.roundsStarted == m_HandBefore && m_OwnBefore.SequenceEqual(User?.UserCards ?? []);
        var isSameRound = isSameHand && room.tableCards.Count == m_CardsBefore;
        if (!isSameHand) m_PreDecisions.TakeBack();
        if (!isSameRound)
        {
            (m_HasAnswered, m_LargestBet) = (false, 0);
            m_Decision.HidePokerDecision();
        }
        if (CallNow > (isSameRound ? m_PreDecisions.Price : 0)) m_PreDecisions.TakeBackCall();
    }

    private void StartTurn(PokerTurnStartData? turn)
    {
        m_Turn = turn?.ServerSeatIndex == m_Game.Table.Seats.UserSeat ? turn : null;
        m_IsAsked = m_Turn is not null;
        // The table may have missed the player's own move.
        if (turn is not null && !m_IsAsked) m_HasAnswered = false;
        m_LargestBet = turn is null ? 0 : turn.CallAmount + turn.BetAmount;
        // The server asks for an answer again, so it has rejected the answer chosen in advance, and would reject it again.
        if (m_Turn is not null && m_HasAnswered) m_PreDecisions.TakeBack();
        // The last opponent with chips may have left the table since the player chose.
        if (!HasOpponentWithChips) m_PreDecisions.TakeBackCosts();
        var chosen = Session.Instance.AutoPlayPoker && !ApplicationManager.Instance.Config.Release ? PreDecision.CallAny : m_PreDecisions.Chosen;
        if (m_Turn is not null && AnswerOf(chosen, m_Turn) is { } answer)
        {
            m_HasAnswered = true;
            Answer(answer, answer == PokerPlayer.Action.RAISE ? m_Turn.ChipsAmount : 0);
            return;
        }
        AskUser();
        Refresh();
    }

    /// <summary>Offers smaller raises to a player who has tipped the dealer in their own turn.</summary>
    private void CorrectOffer(PokerPlayerData player)
    {
        if (!player.IsClientUser || m_Turn is not { } turn || player.UserChips >= turn.ChipsAmount) return;
        (turn.ChipsAmount, turn.MaxRaise) = (player.UserChips, Math.Min(turn.MaxRaise, player.UserChips));
        AskUser();
    }

    /// <summary>
    /// Asks the player for an answer, unless they are away. A player who comes back during their turn is asked then, and has the remaining
    /// time.
    /// </summary>
    private void AskUser()
    {
        if (m_Turn is null || User is not { IsAway: false } || m_Game.IsClosing) return;
        // When the player returns to the table in their turn, the server reports the turn twice.
        var isNew = !m_Decision.IsAsking;
        m_Decision.ShowPokerDecision(m_Turn);
        // The sound also comes from tables that aren't on the screen, since they wait for the player, too.
        if (isNew) SoundManager.Instance.PlaySound(SoundNames.YOUR_TURN, oneShot: true);
    }

    private static PokerPlayer.Action? AnswerOf(PreDecision chosen, PokerTurnStartData turn) => chosen switch
    {
        PreDecision.CheckFold => turn.CallAmount >= 1 ? PokerPlayer.Action.FOLD : PokerPlayer.Action.CALL,
        PreDecision.Fold => PokerPlayer.Action.FOLD,
        PreDecision.AllIn => PokerPlayer.Action.RAISE,
        PreDecision.CallCurrent or PreDecision.CallAny => PokerPlayer.Action.CALL,
        _ => null,
    };

    private void Answer(PokerPlayer.Action action, long chips) => m_Game.Decisions.Answer(action, chips);

    private void EndHand()
    {
        (m_Turn, m_IsHandRunning, m_IsAsked, m_HasAnswered) = (null, false, false, false);
        m_ShowCards.Hide();
        Refresh();
    }

    private void Refresh()
    {
        if (!Active) return;
        var isAway = User is { IsAway: true };
        var isIn = m_IsHandRunning && User is { HasCards: true, UserHasFolded: false, UserAllIn: false, IsAway: false };
        if (m_Turn is null || isAway) m_Decision.HidePokerDecision();
        if (m_Game.IsClosing) return;
        var mayChoose = isIn && HasOpponentWithChips;
        if (!isIn) m_PreDecisions.TakeBack();
        else if (!mayChoose) m_PreDecisions.TakeBackCosts();
        m_PreDecisions.Price = CallNow;
        if (mayChoose && !m_IsAsked && !m_Game.Tournament.IsTutorial) m_PreDecisions.Show();
        else m_PreDecisions.Hide();
        Toggle(m_ComeBack, isAway && !m_Game.IsFinished);
        m_AwayNotice.Active = m_ComeBack.Active;
        // A player who is all in still has chips in this hand, and watches how it ends.
        OfferLastHand(!isAway && !isIn && !m_Game.Table.IsUserInHand && !m_ShowCards.IsAsking && m_Game.Table.LastHand is not null);
    }

    private void OfferLastHand(bool isOffered)
    {
        if (!isOffered)
        {
            m_LastHandComes?.Stop();
            m_LastHandComes = null;
            m_LastHand.Hide();
        }
        else if (!m_LastHand.Active && m_LastHandComes is null) BringLastHand(AFTER_ANSWERS);
    }

    private void BringLastHand(float seconds)
    {
        m_LastHandComes?.Stop();
        m_LastHandComes = this.DelayedAction(() =>
        {
            m_LastHandComes = null;
            m_LastHand.Show();
        }, seconds);
    }

    private static void Toggle(AnswerStrip strip, bool shown)
    {
        if (shown) strip.Show();
        else strip.Hide();
    }
}
