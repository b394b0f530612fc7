using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Tables;

/// <summary>
/// The controls in the upper corners of every table: the button to leave, the menu, the purse and the signal of the connection.
/// </summary>
public sealed class TableTools : Node
{
    private const float TO_SHOP = 80;

    private readonly Node m_Left, m_Signal;

    /// <summary>
    /// Leads to the shop from tables with a cup, where the purse's counters make room for the cup's signs. While the counters are shown
    /// there, they lead to the shop themselves.
    /// </summary>
    private readonly Node m_ToShop = new()
    {
        Content =
        {
            ToShop("ToShopForChips", "icons/chips", 62, HUDEvents.OnChipsHUDButtonClicked),
            ToShop("ToShopForBoardMoney", "icons/board_money", 158, HUDEvents.OnHalvestraMoneyHUDButtonClicked),
        },
    };

    private readonly MenuButton m_Menu = new() { Position = new Vector2(158, -60) };

    private readonly PurseHud m_Purse = new(
        new PopupChipCounter(272) { Position = new Vector2(392, -58), Press = static () => HUDEvents.OnChipsHUDButtonClicked.Raise() },
        new PopupMoneyCounter(196) { Position = new Vector2(656, -58), Press = static () => HUDEvents.OnHalvestraMoneyHUDButtonClicked.Raise() },
        hasTabs: true);

    /// <summary>
    /// Whether the chips at the table have a value outside the table. In cups they have none, so the purse isn't counted there.
    /// </summary>
    private bool m_IsForChips = true, m_IsLesson, m_IsPurseShown;

    public TableTools(IReachability reachability)
    {
        Stretch = 0;
        m_Left = new Node
        {
            Anchor = Anchors.TopLeft,
            Content =
            {
                new RoundButton("ui/btn_round_red", "icons/leave", Leave) { Name = "LeaveButton", Position = new Vector2(62, -60) },
                m_Menu,
                m_ToShop,
            },
        };
        m_Signal = new ConnectionMeterHUD(reachability);
        Add(m_Purse);
        Add(m_Left);
        Add(m_Signal);
    }

    /// <summary>Whether nothing in the corner of the table on screen leads to the shop, since tall windows have no room for it.</summary>
    public static bool LacksShop => GamesController.Instance.Active is not null && WindowShape.IsTall;

    protected override void OnEnable()
    {
        Hear(GamesControllerEvents.OnGameActivated, Show);
        HearAny(PopupEvents.OnPopupOpened, Light);
        HearAny(PopupEvents.OnCurrentOpenPopupUpdated, Light);
        Hear(HUDEvents.OnPurseCovers, isShown =>
        {
            m_IsPurseShown = isShown;
            LayoutChanged();
        });
        if (GamesController.Instance.Active is { } game) Show(game);
    }

    protected override bool Arranges => true;

    /// <summary>
    /// Arranges both corners. In tall windows, the tiles of the other tables need the right corner, so the signal moves to the left one.
    /// </summary>
    protected override void Arrange()
    {
        m_Left.Scale = m_Signal.Scale = new Vector2(WindowShape.Grown);
        m_Signal.Anchor = WindowShape.IsTall ? Anchors.TopLeft : Anchors.TopRight;
        m_Purse.IsClosed = WindowShape.IsTall || !m_IsForChips;
        m_ToShop.Active = !WindowShape.IsTall && !m_IsForChips && !m_IsLesson && !m_IsPurseShown;
        m_Signal.Position = WindowShape.IsTall ? new Vector2(62, -138) * WindowShape.Grown : new Vector2(-56, -56);
    }

    /// <summary>Leaves the table on screen. The button is locked until the table has closed or the player is asked something.</summary>
    private Task Leave()
    {
        PopupManager.Instance.AskToLeave();
        return Waits.WaitUntil(static () => GamesController.Instance.Active is not { WaitsToLeave: true }, DestroyToken);
    }

    private static RoundButton ToShop(string name, string icon, float x, Event pressed) => new("ui/btn_round_naked", icon, pressed.Raise, TO_SHOP)
    { Name = name, IconPart = 0.66f, Position = new Vector2(x, -150) };

    private static bool IsForChips(BaseGame game) => game.Tournament.Type is TournamentType.CashGame or TournamentType.Blackjack;

    private void Light() => m_Left.Layer = PopupManager.Instance.TopInSight is { LeavesHud: true } ? UiLayers.OtherTables : null;

    private void Show(BaseGame game)
    {
        (m_IsForChips, m_IsLesson) = (IsForChips(game), game.Tournament.IsTutorial);
        LayoutChanged();
    }
}
