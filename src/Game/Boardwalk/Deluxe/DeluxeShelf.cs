using System.Collections;
using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Boardwalk.View;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>
/// The player's deluxe dice in a corner of the board. Below the required level they are locked, unless the player has won some.
/// </summary>
internal sealed class DeluxeShelf : Node
{
    private const string HOUSE_TIP_SHOWN = "DeluxeHouseTipShown", LIMITED_TIP_SHOWN = "DeluxeLimitedTipShown";
    private const float BETWEEN = 16;
    private const float FIRST_HINT_DELAY = 1.3f, HINT_DELAY = 0.33f, HINT_SECONDS = 3, BETWEEN_HINTS = 3.65f;

    /// <summary>How long the hint about the gift is visible. It covers the progress of a street.</summary>
    private const float GIFT_TIP_SECONDS = 5;

    private readonly BoardView m_Street;
    private readonly Action<int> m_Throw;
    private readonly (int Die, string Look)[] m_Kinds = DeluxeDice.Kinds;
    private readonly BoardTile[] m_Tiles;
    private readonly TipBalloon m_Tip = BoardTile.Tip(leansLeft: true);
    private readonly long[] m_Amounts;
    private TipBalloon? m_Invitation;
    private int m_New = -1;
    private bool m_IsQuiet;

    /// <summary>Whether the hint about the gift has appeared since the player came to the board, or since they were last led to a street.</summary>
    private bool m_IsGiftTold;

    /// <param name="throwDie">Called with the item number of the dice that the player wants to roll.</param>
    public DeluxeShelf(BoardView street, Action<int> throwDie)
    {
        (m_Street, m_Throw, Size) = (street, throwDie, new Vector2(398, 126));
        m_Amounts = [.. m_Kinds.Select(static _ => long.MaxValue)];
        m_Tiles = [.. m_Kinds.Select(kind =>
            new BoardTile($"dice/{kind.Look}", default, () => Press(kind.Die), 100) { Name = $"Deluxe_{kind.Look}" })];
        var row = new Row { Spacing = BETWEEN, Anchor = Anchors.Right, Pivot = Anchors.Right };
        row.Add(m_Tiles);
        Add(row);
        if (m_Tiles is [var first, ..]) first.Add(m_Tip);
    }

    public float RowWidth => m_Tiles.Where(static tile => tile.Active).Sum(static tile => tile.Size.X + BETWEEN) - BETWEEN;

    /// <summary>How many dice of all kinds have reached the shelf. Those in an unclaimed gift don't count.</summary>
    public long Amount => m_Amounts.Sum();

    /// <summary>The index of the first kind of deluxe dice that the player can roll; negative if there is none.</summary>
    private int Owned => Array.FindIndex(m_Kinds, static kind => DeluxeDice.CanRoll(kind.Die));

    /// <summary>Returns the button of these dice; null if there is none.</summary>
    public Node? TileOf(int die) => Array.FindIndex(m_Kinds, kind => kind.Die == die) is >= 0 and var i ? m_Tiles[i] : null;

    public void Show()
    {
        Active = PaidRollIntroduction.IsOffered;
        for (var i = 0; i < m_Tiles.Length; i++)
        {
            var die = m_Kinds[i].Die;
            var (own, amount) = (InventoryManager.Instance.GetShownAmount(die), DeluxeDice.AmountOf(die));
            if (own > m_Amounts[i]) m_New = i;
            // Dice that are still flying here count as new when they arrive.
            else if (own < m_Amounts[i] && m_New == i) m_New = -1;
            m_Amounts[i] = own;
            m_Tiles[i].Active = DeluxeDice.IsShown(die);
            m_Tiles[i].Count = amount;
            m_Tiles[i].IsLocked = amount == 0 && !PaidRollIntroduction.IsFarEnough;
            m_Tiles[i].Caption = m_Tiles[i].IsLocked
                ? Text.Key("LEVEL_X", ("LEVEL", PaidRollIntroduction.RequiredLevel.ToString(CultureInfo.InvariantCulture)))
                : DeluxeDice.NameOf(die);
        }
        if (!PaidRollIntroduction.HasGift) m_Tip.Hide();
    }

    protected override void OnEnable()
    {
        HearAny(UserEvents.OnLevelChanged, Show);
        HearAny(BoardwalkEvents.OnStreetChosen, GiveWay);
        HearAny(BoardwalkEvents.OnStartDiceRoll, ShowHintsAgain);
    }

    /// <summary>
    /// Gives hints when the player comes to the board. If the board opens for a roll by night, there are none, since the shelf is about to
    /// leave.
    /// </summary>
    protected override void OnStart()
    {
        if (!m_IsQuiet && AnswersInput && !PaidRollIntroduction.HasGift) Run(GiveHints());
    }

    /// <summary>
    /// Suggests a roll with deluxe dice to players who have some: to those who have never rolled any, and to those who have to wait for
    /// their next free roll. Then announces dice of limited time, once in each week in which they are sold.
    /// </summary>
    private IEnumerator GiveHints()
    {
        yield return new Seconds(FIRST_HINT_DELAY - HINT_DELAY);
        var isBeginner = BoardwalkManager.Instance.BoardwalkData is { HasPaidRolls: false };
        // Dice of limited time have an announcement of their own.
        var owned = Array.FindIndex(
            m_Kinds, static kind => DeluxeDice.CanRoll(kind.Die) && ItemManager.Instance.GetItemData(kind.Die) is { IsLimited: false });
        if (owned >= 0 && (isBeginner || !BoardwalkManager.Instance.CanRollDice)
            && TryInvite(owned, Text.Key(isBeginner ? "DELUXE_BEGIN_TIP" : "DELUXE_DICE_TIP")))
            yield return new Seconds(HINT_DELAY + BETWEEN_HINTS);
        // Behind another popup, the player wouldn't see the announcement.
        yield return new Until(static () => PopupManager.Instance.Top is BoardwalkPopup);
        if (!m_IsQuiet && AnswersInput) AnnounceLimited();
    }

    /// <summary>Points out the gift of the first dice, or else dice that have just arrived. Called each frame while the shelf is in sight.</summary>
    public void PointOutNew()
    {
        if (m_IsQuiet) return;
        if (PaidRollIntroduction.HasGift)
        {
            var words = Text.Key("DELUXE_GIFT_TIP");
            if (m_IsGiftTold || m_Tiles is not [var first, ..] || !first.HasRoomFor(words, m_Street, leansLeft: true)) return;
            m_Tip.Show(words, () => _ = TakeGift(), delay: 0.5f, GIFT_TIP_SECONDS);
            m_IsGiftTold = true;
            return;
        }
        if (m_New >= 0 && TryInvite(m_New, Text.Key("PAID_ROLL_RECEIVED_PAID_ROLL_TEXT"))) m_New = -1;
    }

    /// <summary>Drops the hint about new dice, since the player has already seen those dice.</summary>
    public void ForgetNew() => m_New = -1;

    /// <summary>
    /// Points out that a new house pays more with deluxe dice, at most once in two days. Returns false if the player has no deluxe dice.
    /// </summary>
    public bool RecommendDeluxeDice()
    {
        m_IsQuiet = false;
        Show();
        if (PaidRollIntroduction.HasGift) return true;
        if (Owned is not (>= 0 and var owned)) return false;
        if (Cooldowns.IsDue(HOUSE_TIP_SHOWN, TimeManager.TIME_TWO_DAYS_IN_SECONDS)
            && TryInvite(owned, Text.Key("PAID_ROLL_UPGRADE_STREET_INFORMATION_TEXT"))) Cooldowns.Record(HOUSE_TIP_SHOWN);
        return true;
    }

    /// <summary>Points out dice of limited time once in each of their seasons, to players who have some or can buy them.</summary>
    private void AnnounceLimited()
    {
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        var kind = Array.FindIndex(m_Kinds, kind => ItemManager.Instance.GetItemData(kind.Die) is { IsLimited: true } die && die.IsVisibleAt(now)
            && (DeluxeDice.CanRoll(kind.Die) || DiceOffer.IsOpenFor(kind.Die)));
        if (kind < 0 || ItemManager.Instance.GetItemData(m_Kinds[kind].Die) is not { } die) return;
        var shown = $"{die.ItemId} {die.VisibleStartTime}";
        if (SaveAndLoadProxy.Instance.Load(LIMITED_TIP_SHOWN) == shown) return;
        // Only the sale ends. A player who can't buy these dice can still roll their own later.
        if (TryInvite(kind, DiceOffer.IsOpenFor(die.ItemId) && BoardwalkPaidRollController.Instance.Find(die.ItemId) is { TipLanguageKey.Length: > 0 } config
            ? Text.Key(config.TipLanguageKey, ("TIME", Times.FormatTimeDays(die.VisibleEndTime - now)))
            : Text.Key("DELUXE_BEGIN_TIP"))) SaveAndLoadProxy.Instance.Save(LIMITED_TIP_SHOWN, shown);
    }

    /// <summary>
    /// Invites the player to press dice. Does nothing and returns false if the hint would cover an arrow of the street, which the player may be
    /// about to press.
    /// </summary>
    private bool TryInvite(int kind, Text words)
    {
        var hasRoom = m_Tiles[kind].HasRoomFor(words, m_Street, leansLeft: true);
        if (hasRoom) Say(kind, words, () => Press(m_Kinds[kind].Die), HINT_DELAY);
        return hasRoom;
    }

    /// <param name="kind">The index of the kind of dice over which the balloon appears.</param>
    private void Say(int kind, Text words, Action? press, float delay)
    {
        m_Invitation?.Destroy();
        m_Tiles[kind].Add(m_Invitation = BoardTile.Tip(leansLeft: true));
        m_Invitation.Show(words, press, delay, displayTime: HINT_SECONDS);
    }

    /// <summary>
    /// Hides all hints when the player is led to a street, so that nothing distracts them from it. The hints return when the player rolls
    /// the dice or builds a house, and at the next visit.
    /// </summary>
    private void GiveWay()
    {
        (m_IsQuiet, m_IsGiftTold) = (true, false);
        m_Tip.Hide();
        m_Invitation?.Hide();
    }

    /// <summary>Shows the hints again. A player who rolls the dice has finished with the street to which they were led.</summary>
    private void ShowHintsAgain()
    {
        m_IsQuiet = false;
        Show();
    }

    private void Press(int die)
    {
        if (PaidRollIntroduction.GiftOf(die) > 0) _ = TakeGift();
        else if (PaidRollIntroduction.IsFarEnough || DeluxeDice.CanRoll(die)) m_Throw(die);
        else if (m_Invitation is not { IsDestroyed: false, IsAnimating: true })
            Say(Array.FindIndex(m_Kinds, kind => kind.Die == die), DiceOffer.Lock, press: null, delay: 0);
    }

    private async Task TakeGift()
    {
        await PaidRollIntroduction.Instance.ClaimGift();
        // The press has hidden the balloon. If the gift couldn't be claimed, the balloon appears again.
        m_IsGiftTold = false;
    }
}
