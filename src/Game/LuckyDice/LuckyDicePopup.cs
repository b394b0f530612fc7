using Quillfern.Engine;
using Quillfern.Game.SideGames;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Social;

namespace Quillfern.Game.LuckyDice;

/// <summary>The popup with the lucky dice, at the left edge of the screen.</summary>
public sealed class LuckyDicePopup : SideGamePopup
{
    private DiceScreen? m_Screen;

    /// <summary>The popup stays open when a table opens. In the lobby it closes if there are no dice.</summary>
    public override bool CloseOnSceneSwitch => Stage.Current.Scenes.Current == SceneNames.MAIN_SCENE && !SideGamesFeature.IsInLobby;

    public override bool LeadsToMerchant => !LuckyDiceManager.Instance.Game.IsBusy;
    public override TipId? Introduction => LuckyDiceManager.Instance.IsLocked ? TipId.LuckyDiceLockedIntro : TipId.LuckyDiceIntro;

    protected override Node Build() => m_Screen = new DiceScreen(Hide);

    protected override void OnShown() => Hear(SocialLayerEvents.OnServerStatusChanged, CloseWithConnection);
    protected override void OnHidden() => m_Screen?.Close();

    /// <summary>Closes the dice when the social connection changes, since they are rolled over it. A player who has lost it is told.</summary>
    private void CloseWithConnection()
    {
        Hide();
        if (!IsGameEnding && !LuckyDiceManager.Instance.IsReachable) LuckyDiceFeature.TellClosed();
    }
}
