using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Lobby.Tables;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Lobby;

/// <summary>The lobby, from which the player sits down.</summary>
public static class LobbyScene
{
    public static Scene Scene { get; } = new(SceneNames.MAIN_SCENE, Build);

    private static Node Build() => new()
    {
        Name = "LobbyHub",
        Content = { new Button("ui/btn_orange", Text.Key("PLAY_NOW_HUB"), static () => PopupManager.Instance.Show(new CashGameChoice())) { Name = "PlayButton", Size = new Vector2(420, 120) } },
    };
}
