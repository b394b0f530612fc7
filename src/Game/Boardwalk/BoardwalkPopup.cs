using Quillfern.Engine;
using Quillfern.Game.Boardwalk.View;
using Quillfern.Game.Hints;
using Quillfern.Game.Items;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Boardwalk;

/// <summary>The board, over the whole window.</summary>
public sealed class BoardwalkPopup : BasePopup, IIntroduced
{
    private BoardScreen? m_Screen;

    public override bool AnimateMenu => false;
    public override bool FullScreenPopup => true;
    public override bool HidesLobby => true;
    public TipId? Introduction => TipId.BoardwalkIntro;

    /// <summary>What is being played is seen to its end.</summary>
    public override bool DontHideOnQuit => BoardwalkManager.Instance.DoingDiceRoll;

    /// <summary>The first step back leads from the night into the evening.</summary>
    public override bool Dismiss() => !DontHideOnQuit && m_Screen?.LeaveDeluxe() == true || base.Dismiss();

    /// <summary>Leads from the cupboard or the merchant to the board.</summary>
    /// <param name="die">The kind of deluxe dice to be thrown, if the board is open already.</param>
    public static void Open(int? die = null)
    {
        PopupManager.Instance.Hide<InventoryPopup>();
        if (!PopupManager.Instance.IsPopupOpen<BoardwalkPopup>()) PopupManager.Instance.Show<BoardwalkPopup>();
        else if (die is { } chosen) BoardwalkEvents.OnDiceChosen.Raise(chosen);
    }

    protected override Node Build() =>
        m_Screen = new BoardScreen(BoardwalkManager.Instance.BoardwalkData ?? throw new InvalidOperationException("There is no board yet."), Hide);

    protected override void OnAppeared() => m_Screen?.Open();
}
