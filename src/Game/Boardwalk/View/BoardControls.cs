using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Collection;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Boardwalk.Packs;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk.View;

/// <summary>
/// The buttons around the street. They slide out of the window while something is shown on the street. While the player rolls deluxe dice,
/// only the buttons that move the street stay, and the one that sells such dice.
/// </summary>
internal sealed class BoardControls : Node
{
    private const float LEAVE_SECONDS = 0.2f;

    /// <summary>Half the width of the roll button with the dice beside it.</summary>
    private const float ROLL_BUTTON = 276;

    private readonly BoardView m_Street;
    private readonly Group m_Ways, m_Day, m_Night;
    private readonly RoundButton m_ToLeft, m_ToRight, m_Close;
    private readonly RoundHUDButton m_Friends = FriendsButton.Make();
    private readonly RollButton m_Roll = new() { Anchor = Anchors.Bottom, Pivot = Anchors.Centre };
    private readonly TokenIndicator m_Back;
    private readonly BoardTile m_Packs = new("board/card_pack", Text.Key("PACKS"), OpenPacks, 62) { Name = "PacksButton" };
    private readonly BoardTile m_Piece = new("tokens/boot", Text.Key("PIECE"), static () => PopupManager.Instance.Show(new CollectionToSee()), 84)
    { Name = "PieceButton" };
    private readonly DealTile m_Deals = new(), m_NightDeals = new() { Name = "NightDealsButton", Anchor = Anchors.BottomLeft };
    private readonly Row m_Left;
    private readonly DeluxeShelf m_Dice;
    private readonly TipBalloon m_PackTip = BoardTile.Tip();
    private int m_PackCount = int.MaxValue, m_KnownPacks = int.MaxValue;
    private long m_Arrived = long.MaxValue;
    private bool m_HasNewPacks, m_IsNight;

    /// <param name="throwDie">Called with the item number of the dice that the player wants to roll.</param>
    public BoardControls(BoardView street, Action close, Action<int> throwDie)
    {
        m_Dice = new DeluxeShelf(street, throwDie) { Anchor = Anchors.BottomRight };
        (m_Street, Stretch) = (street, 0);
        m_Packs.Add(m_PackTip);
        m_Left = new Row { Anchor = Anchors.BottomLeft, Spacing = 16, Content = { m_Packs, m_Piece, m_Deals } };
        m_ToLeft = Arrow(-1);
        m_ToRight = Arrow(1);
        m_Close = new CloseButton(close, 104) { Name = "CloseBoard", Anchor = Anchors.TopRight, Pivot = Anchors.Centre };
        m_Friends.Anchor = Anchors.TopRight;
        m_Back = new TokenIndicator(street) { Anchor = Anchors.Bottom };
        Add(m_Ways = new Group(Arrange) { Content = { m_ToLeft, m_ToRight, m_Back } });
        Add(m_Day = new Group(Arrange) { Content = { m_Close, m_Roll, m_Left, m_Dice, m_Friends } });
        Add(m_Night = new Group(Arrange, isShown: false) { Content = { m_NightDeals } });
    }

    /// <summary>
    /// Updates the button that leads back to the piece, and points out new dice and packs by a sound and a hint. Called each frame.
    /// </summary>
    public void Refresh()
    {
        m_Back.Refresh();
        NoteArrivals();
        // News about dice and packs waits while another popup is open or the buttons are outside the window.
        if (m_Day.Away > 0 || PopupManager.Instance.Top is not BoardwalkPopup) return;
        m_Dice.PointOutNew();
        var words = Text.Key("TAP_OPEN_PACKS");
        if (!m_HasNewPacks || !m_Packs.HasRoomFor(words, m_Street)) return;
        m_HasNewPacks = false;
        m_PackTip.Show(words, OpenPacks, delay: 0.33f, displayTime: 3);
    }

    /// <summary>
    /// Points out after a house has been built that houses pay more with deluxe dice. Players without such dice are shown where to buy
    /// some.
    /// </summary>
    public void RecommendDeluxeDice()
    {
        if (!m_Dice.RecommendDeluxeDice()) m_Deals.Recommend(m_Street);
    }

    /// <param name="rolled">The item number of the deluxe dice that the player is rolling; 0 for none.</param>
    public void Show(bool isFree, int rolled)
    {
        var isByNight = rolled > 0;
        // Dice that arrived while the player was rolling deluxe dice are no longer new to them.
        if (isByNight || m_IsNight) m_Dice.ForgetNew();
        m_IsNight = isByNight;
        m_Ways.Show(isFree);
        m_Day.Show(isFree && !isByNight);
        m_Night.Show(isFree && isByNight);
        if (isByNight) m_NightDeals.Rolled = rolled;
    }

    protected override void OnEnable()
    {
        Hear(InventoryEvents.OnInventoryUpdated, CountPacks);
        Hear(BoardwalkEvents.OnDataProcessed, ShowOwn);
        Hear(PopupEvents.OnPopupOpened, popup => MakeRoomFor(popup, isOpen: true));
        Hear(PopupEvents.OnPopupClosed, popup => MakeRoomFor(popup, isOpen: false));
        CountPacks();
        ShowOwn();
    }

    /// <summary>Hides the buttons that move the street while the merchant's stall is open.</summary>
    private void MakeRoomFor(BasePopup popup, bool isOpen)
    {
        if (popup is DiceShopPopup) m_Ways.Show(!isOpen && m_Street.IsFree);
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        var grown = WindowShape.Grown;
        foreach (var control in (Node[])[m_Friends, m_Close, m_Roll, m_Back, m_Left, m_NightDeals]) control.Scale = new Vector2(grown);
        // Four kinds of dice have room beside the roll button only if they are smaller.
        m_Dice.Scale = new Vector2(Math.Min(grown, (Extent.X / 2 - 24 - ROLL_BUTTON * grown) / m_Dice.RowWidth));
        // In tall windows, the arrows are lower. Otherwise, they would cover the factors of the deluxe dice.
        var arrow = new Vector2((68 - 185 * m_Ways.Away) * grown, WindowShape.IsTall ? -60 * Extent.Y / Screen.Design.Y : 6);
        (m_ToLeft.Position, m_ToLeft.Scale) = (arrow, new Vector2(-grown, grown));
        (m_ToRight.Position, m_ToRight.Scale) = (arrow with { X = -arrow.X }, new Vector2(grown));
        m_Close.Position = new Vector2(-60, -62 + 185 * m_Day.Away) * grown;
        // The friends' button has the same place as in the lobby.
        m_Friends.Position = m_Close.Position - new Vector2(96, 0) * grown;
        m_Roll.Position = new Vector2(0, 78 - 260 * m_Day.Away) * grown;
        m_Left.Position = new Vector2(24, 24 - 370 * m_Day.Away);
        m_Dice.Position = new Vector2(-24, 24 - 370 * m_Day.Away);
        m_NightDeals.Position = new Vector2(24, 24 - 370 * m_Night.Away);
        var back = m_IsNight ? DeluxeMode.BesideDice * grown : WindowShape.IsTall ? BetweenBars() : new Vector2(-346, 88);
        m_Back.Position = back with { Y = float.Lerp(back.Y, -160, m_Ways.Away) };
    }

    /// <summary>
    /// Returns the place of the button that leads back to the piece in tall windows, where there is no room beside the dice. The button
    /// stands between two bars with cards: to the left of the neighbouring street's bar or, if that is outside the window, to the right of
    /// that bar. The place moves with the street, which grows with the window.
    /// </summary>
    private Vector2 BetweenBars()
    {
        const float BEYOND = -395, BEFORE = -122, Y = 134;
        var grown = Extent.Y / Screen.Design.Y;
        var isOutside = BEYOND * grown - m_Back.Size.X * m_Back.Scale.X / 2 < -Extent.X / 2;
        return new Vector2(isOutside ? BEFORE : BEYOND, Y) * grown;
    }

    private void ShowOwn()
    {
        m_Piece.Drawing = BoardwalkManager.Instance.Token;
        m_Dice.Show();
    }

    /// <summary>
    /// Plays a sound when packs or dice have reached their buttons, and marks the packs as new. The server reports won items shortly before the
    /// reward holds them back. So the amounts are compared once in each frame, and not at each report.
    /// </summary>
    private void NoteArrivals()
    {
        var arrived = m_PackCount + m_Dice.Amount;
        if (arrived > m_Arrived) SoundManager.Instance.PlaySound(SoundNames.CHIPS_INCREASE);
        m_HasNewPacks = m_PackCount > 0 && (m_HasNewPacks || m_PackCount > m_KnownPacks);
        (m_Arrived, m_KnownPacks) = (arrived, m_PackCount);
    }

    private void CountPacks()
    {
        m_Packs.Count = m_PackCount = (int)CardPacks.Owned.Sum(static pack => InventoryManager.Instance.GetShownAmount(pack.ItemId));
        m_Dice.Show();
    }

    /// <summary>Opens the inventory on the pack that is opened next. Players without packs see the first kind of packs.</summary>
    private static void OpenPacks() => PopupManager.Instance.Show(
        new Belongings(CardPacks.Owned.Concat(ItemManager.Instance.GetAllItemsByType(ItemTypes.CARD_PACK)).FirstOrDefault()));

    private RoundButton Arrow(int side) => new("ui/btn_round_blue", "icons/arrow_right", () => m_Street.Step(side), 96)
    {
        Name = side < 0 ? "BoardLeft" : "BoardRight",
        Anchor = new Vector2(0.5f + side / 2f, 0.5f),
        Pivot = Anchors.Centre,
    };

    /// <summary>Buttons that slide out of the window together.</summary>
    private sealed class Group : Node
    {
        private readonly Action m_Arrange;

        public Group(Action arrange, bool isShown = true) => (m_Arrange, Stretch, Away, Interactable) = (arrange, 0, isShown ? 0 : 1, isShown);

        /// <summary>How far the buttons have left: 0 in their places, 1 outside the window.</summary>
        public float Away { get; private set; }

        public override bool IsInSight => Away < 1;

        public void Show(bool isShown)
        {
            Interactable = isShown;
            Tween.To(this, static group => group.Away, static (group, away) =>
            {
                group.Away = away;
                group.m_Arrange();
            }, isShown ? 0 : 1, LEAVE_SECONDS, isShown ? Ease.OutQuad : Ease.InQuad).Replacing();
        }
    }
}
