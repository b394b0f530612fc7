using Quillfern.Engine;
using Quillfern.Game.Boardwalk.View;
using Quillfern.Game.Hints;
using Quillfern.Game.Items;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk;

/// <summary>The board, over the whole window.</summary>
public sealed class BoardwalkPopup : BasePopup, IIntroduced
{
    private static Action? m_Errand;

    private BoardScreen? m_Screen;

    public override bool AnimateMenu => false;
    public override bool FullScreenPopup => true;
    public override bool HidesLobby => true;
    public override bool LeadsToMerchant => !DontHideOnQuit;
    public TipId? Introduction => TipId.BoardwalkIntro;

    /// <summary>The player comes for something, and is told nothing else.</summary>
    public static bool HasErrand => m_Errand is not null;

    /// <summary>What is being played is seen to its end.</summary>
    public override bool DontHideOnQuit => BoardwalkManager.Instance.DoingDiceRoll || m_Screen is { IsDestroyed: false, IsPlaying: true };

    /// <summary>A throw ends where the piece was to land, and all that it brings is the player's.</summary>
    public override bool MakesWay => true;

    /// <summary>The first step back stays on the board, where there is one.</summary>
    public override bool Dismiss() => !DontHideOnQuit && m_Screen?.StepBack() == true || base.Dismiss();

    /// <summary>Leads from the cupboard or the merchant to the board.</summary>
    public static void Open() => Open(static () => { });

    /// <summary>There the player wants to throw deluxe dice of some kind.</summary>
    public static void Open(int die) => Open(() => BoardwalkEvents.OnDiceChosen.Raise(die));

    /// <summary>There the player wants to see a street.</summary>
    public static void Open(BoardwalkTileData street) => Open(() => BoardwalkEvents.OnStreetChosen.Raise(street));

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

    protected override Node Build() =>
        m_Screen = new BoardScreen(BoardwalkManager.Instance.BoardwalkData ?? throw new InvalidOperationException("There is no board yet."), Hide);

    protected override void OnAppeared()
    {
        m_Screen?.Open();
        (var errand, m_Errand) = (m_Errand, null);
        errand?.Invoke();
    }
}
