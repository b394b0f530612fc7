using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Poker.Table;

namespace Quillfern.Game.Lobby;

/// <summary>The lobby, from which the player sits down.</summary>
public static class LobbyScene
{
    public static Scene Scene { get; } = new(SceneNames.MAIN_SCENE, Build);

    private static Node Build() => new()
    {
        Name = "LobbyHub",
        Content = { new Button("ui/btn_orange", Text.Key("PLAY_NOW_HUB"), Play) { Name = "PlayButton", Size = new Vector2(420, 120) } },
    };

    private static void Play()
    {
        if (TournamentManager.Instance.GetRecommendedCashGameTournament() is { } table)
            TableStarter.Instance.StartTournament(new TournamentRequest(table, table.MinBuyin));
    }
}
