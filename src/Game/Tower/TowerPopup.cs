using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.SideGames;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tower;

/// <summary>The popup with the tower, at the left edge of the screen.</summary>
public sealed class TowerPopup : SideGamePopup
{
    private TowerScreen? m_Screen;

    public override bool LeadsToMerchant => TowerManager.Instance.CurrentRound is null;
    public override TipId? Introduction => TowerManager.Instance.IsLocked ? TipId.TowerLockedIntro : TipId.TowerIntro;

    protected override Node Build() => m_Screen = new TowerScreen(Hide);

    // A new level may have opened the tower.
    protected override void OnShown() => HearAny(UserEvents.OnLevelChanged, () => TipManager.Instance.Introduce(this));

    protected override void OnHidden() => m_Screen?.Close();

    /// <summary>
    /// Opens the tower as soon as its rules are known. If they can't be fetched, the player can try again, and after that restart the game.
    /// </summary>
    internal static async Task Open()
    {
        var tower = TowerManager.Instance;
        if (tower.Opening.IsOn) return;
        if (tower.Configuration is not null || await tower.Opening.During(tower.RequestConfig))
        {
            PopupManager.Instance.Show<TowerPopup>();
            return;
        }
        PopupManager.Instance.Show(new MessagePopupParams
        {
            Title = Text.Key("TOWER_OF_CHANCE_INITIALIZATION_FAILED_TITLE"),
            Message = Text.Key(tower.HasStayedShut
                ? "TOWER_OF_CHANCE_INITIALIZATION_FAILED_RESTART_MESSAGE" : "TOWER_OF_CHANCE_INITIALIZATION_FAILED_RETRY_MESSAGE"),
            ButtonText = Text.Key(tower.HasStayedShut ? "RESTART" : "TRY_AGAIN"),
            ButtonAction = tower.HasStayedShut ? ApplicationManager.Instance.RestartGame : static () => _ = Open(),
            ShowCloseButton = true,
            // The restarted game fetches the rules itself, maybe for another player.
            ClosesWith = GameEvents.OnRestart,
        });
        tower.HasStayedShut = true;
    }
}
