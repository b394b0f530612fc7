using Quillfern.Engine;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Boardwalk.Packs;
using Quillfern.Game.Boardwalk.View;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk;

/// <summary>The board, which covers the whole window.</summary>
public sealed class BoardwalkPopup : BasePopup, IIntroduced
{
    private static Action? m_Errand;

    /// <summary>Whether the merchant's stall is about to open on top of the board.</summary>
    private static bool m_LeadsToStall;

    private BoardScreen? m_Screen;

    public override PopupKind Kind => PopupKind.Screen;
    public override bool HidesLobby => true;
    public override bool LeadsToMerchant => !IsPlaying;

    /// <summary>Null while the merchant's stall covers the board. The board is then explained after the stall has closed.</summary>
    public TipId? Introduction => m_LeadsToStall || PopupManager.Instance.IsPopupOpen<DiceShopPopup>() ? null
        : HasUnexplainedPacks ? TipId.BoardwalkFirstRoll : TipId.BoardwalkIntro;

    /// <summary>
    /// Whether the player may not know yet what the packs from their first roll are for. They are usually told during that roll, unless
    /// they leave the board before.
    /// </summary>
    private static bool HasUnexplainedPacks => !TipManager.IsKnown(TipId.BoardwalkFirstRoll) && CardPacks.Owned.Count > 0
        && BoardwalkManager.Instance.BoardwalkData is { BoardwalkFirstRoll: false, DiceRollUsed: > 0, BoardwalkLevel: 1, UpgradeProgress: 0 };

    /// <summary>Whether a roll or a change on the board is being shown, which the player should see to its end.</summary>
    private bool IsPlaying => BoardwalkManager.Instance.DoingDiceRoll || m_Screen is { IsDestroyed: false, IsPlaying: true };

    /// <summary>Whether the board closes when the lobby opens, because the player's last table has ended.</summary>
    public override bool CloseOnSceneSwitch => !IsPlaying && m_Screen is not { IsDestroyed: false, IsDeluxe: true };

    /// <summary>The board has to wait for its streets anyway. Without their small pictures, its buttons would be empty at first.</summary>
    protected override bool AwaitsSmallPictures => true;

    protected override IEnumerable<string> LargePictures => [.. base.LargePictures, .. m_Screen?.StreetPictures ?? []];

    /// <summary>The board would cover the table to which the player has been led.</summary>
    protected override IEvent ClosesWith => GamesControllerEvents.OnLedToTable;

    /// <summary>Does what the cross in sight does. While something is being shown, there is none, and Escape does nothing.</summary>
    public override bool Dismiss()
    {
        if (IsPlaying) return true;
        if (m_Screen is not { IsDestroyed: false, IsDeluxe: true } screen) return base.Dismiss();
        screen.LeaveDeluxe();
        return true;
    }

    /// <summary>Opens the board, also for a player who comes from the inventory.</summary>
    public static void Open() => Open(static () => { });

    /// <summary>Opens the board and gets it ready for a roll with this kind of deluxe dice.</summary>
    public static void Open(int die) => Open(() => BoardwalkEvents.OnDiceChosen.Raise(die));

    /// <summary>Opens the board and shows a street there.</summary>
    public static void Open(BoardwalkTileData street) => Open(() => BoardwalkEvents.OnStreetChosen.Raise(street));

    /// <summary>Opens the board, and on top of it the merchant's stall with this kind of deluxe dice.</summary>
    public static async Task OpenStall(int die)
    {
        m_LeadsToStall = true;
        try
        {
            Open();
            await DiceOffer.Open(die);
        }
        finally
        {
            m_LeadsToStall = false;
        }
    }

    private static void Open(Action errand)
    {
        PopupManager.Instance.Hide<InventoryPopup>();
        if (PopupManager.Instance.IsPopupOpen<BoardwalkPopup>())
        {
            errand();
            return;
        }
        m_Errand = errand;
        PopupManager.Instance.Show<BoardwalkPopup>();
    }

    /// <summary>Waits while another popup covers the board, for example the free seat beside a friend who has invited the player.</summary>
    internal static Until UntilInSight() => new(static () => PopupManager.Instance.Top is BoardwalkPopup or RewardPopup);

    protected override Node Build() =>
        m_Screen = new BoardScreen(BoardwalkManager.Instance.BoardwalkData ?? throw new InvalidOperationException("There is no board yet."), Hide);

    protected override void OnShown() => Hear(PopupEvents.OnPopupClosed, IntroduceAfterStall);

    protected override void OnAppeared()
    {
        m_Screen?.Open();
        (var errand, m_Errand) = (m_Errand, null);
        errand?.Invoke();
    }

    private void IntroduceAfterStall(BasePopup closed)
    {
        if (closed is DiceShopPopup) TipManager.Instance.Introduce(this);
    }

    /// <summary>Drops the errand of a board that has closed before it appeared. Otherwise the board would run it the next time.</summary>
    protected override void OnHidden() => m_Errand = null;
}
