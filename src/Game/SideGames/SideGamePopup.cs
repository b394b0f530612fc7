using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.SideGames;

/// <summary>The base of popups with a game at the left edge. The rest of the screen can still be used.</summary>
public abstract class SideGamePopup : BasePopup, IIntroduced, IInsidePlace
{
    protected SideGamePopup() => TakesFocusFirst = true;

    public override PopupKind Kind => PopupKind.Scene;
    public override bool ShowsPurse => true;

    /// <summary>False, although players stake chips here: the longer pause would also block their answers at the table.</summary>
    public override bool Spends => false;

    public override bool ShowsFreeChips => true;
    public override float Dims => 0;
    public override bool LeavesAnswers => true;
    public abstract TipId? Introduction { get; }
    public HudPlace Inside => HudPlace.Tent;
}
