namespace Quillfern.GameBase.Ui;

/// <summary>
/// Manages the popups of one table. Add it to the table's node, so that it ends with the table. While another table is on screen, these
/// popups are invisible and wait.
/// </summary>
public sealed class PokerPopupManager : PopupLayer
{
    public PokerPopupManager(string gameId)
    {
        GameId = gameId;
        AwaitsPictures = true;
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
