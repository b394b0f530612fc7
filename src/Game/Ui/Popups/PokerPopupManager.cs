namespace Quillfern.Game.Ui;

/// <summary>
/// The popups of one table: put it under the table's node, with which it ends. While another table is on the screen they wait unseen.
/// </summary>
public sealed class PokerPopupManager : PopupLayer
{
    public PokerPopupManager(string gameId)
    {
        GameId = gameId;
        Layer = UiLayers.TablePopups;
        IsOnScreen = false;
    }

    public string GameId { get; }

    protected override void OnCreate() => PopupManager.Instance.Register(this);

    protected override void OnDestroy()
    {
        if (PopupManager.HasInstance) PopupManager.Instance.Unregister(this);
        base.OnDestroy();
    }
}
