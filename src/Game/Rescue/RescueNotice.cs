using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Rescue;

namespace Quillfern.Game.Rescue;

/// <summary>
/// Tells the player that a part of their disk is damaged. The message waits until they are in the lobby and nothing else is going on.
/// </summary>
public sealed class RescueNotice : PlayerManager<RescueNotice>
{
    private RescuedData? m_Rescued;

    public static MessagePopupParams MessageOf(RescuedData rescued) => new()
    {
        Title = Text.Key("DATA_DAMAGED"),
        Message = rescued.IsWhole ? Text.Key("DATA_SAVED") : Text.Key("DATA_PARTLY_SAVED", ("FILE", rescued.File)),
    };

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Apply);
        Hear(LoadEvents.OnFirstSceneReady, TellInLobby);
        Hear(SceneLoadEvents.OnSceneReady, TellInLobby);
    }

    private void Apply(GameData data)
    {
        if (data.All.Has(RescuedData.KEY)) m_Rescued = HttpRecord.Read<RescuedData>(data.All.Member(RescuedData.KEY));
    }

    private void TellInLobby()
    {
        if (m_Rescued is not { } rescued || Stage.Current.Scenes.Current != SceneNames.MAIN_SCENE) return;
        m_Rescued = null;
        PopupManager.Instance.EnqueuePopup(MessageOf(rescued));
    }
}
