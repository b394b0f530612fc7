using Quillfern.Engine;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Hints;
using Quillfern.Game.SideGames;

namespace Quillfern.Game.LuckyDice;

/// <summary>The popup with the lucky dice, at the left edge of the screen.</summary>
public sealed class LuckyDicePopup : SideGamePopup
{
    private DiceScreen? m_Screen;

    public override bool CloseOnSceneSwitch => false;
    public override bool LeadsToMerchant => !LuckyDiceManager.Instance.Game.IsBusy;
    public override TipId? Introduction => LuckyDiceManager.Instance.IsLocked ? null : TipId.LuckyDiceIntro;

    protected override Node Build() => m_Screen = new DiceScreen(Hide);

    /// <summary>The popup stays open when a table opens, but closes when the game restarts.</summary>
    protected override void OnEnable() => Hear(GameEvents.OnRestart, Hide);

    protected override void OnHidden() => m_Screen?.Leave();
}
