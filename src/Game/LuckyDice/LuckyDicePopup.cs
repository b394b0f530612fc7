using Quillfern.Engine;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Hints;
using Quillfern.Game.Ui;

namespace Quillfern.Game.LuckyDice;

/// <summary>The dice at the left edge. Whatever else is on the screen can be used meanwhile.</summary>
public sealed class LuckyDicePopup : BasePopup, IIntroduced
{
    private DiceScreen? m_Screen;

    public override bool AnimateMenu => false;
    public override bool CloseOnSceneSwitch => false;
    public override bool ShowsPurse => true;
    public override bool ShowsFreeChips => true;
    public override bool LeadsToMerchant => !LuckyDiceManager.Instance.Game.IsBusy;
    public override float Dims => 0;
    public override bool LeavesAnswers => true;
    public TipId? Introduction => LuckyDiceManager.Instance.Locked ? null : TipId.LuckyDiceIntro;

    protected override Node Build() => m_Screen = new DiceScreen(Hide);

    /// <summary>The popup stays when a table opens, but not for the next player.</summary>
    protected override void OnEnable() => Hear(GameEvents.OnRestart, Hide);

    protected override void OnHidden() => m_Screen?.Leave();
}
