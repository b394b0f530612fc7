using Quillfern.Engine;
using Quillfern.Game.Core.Scenes;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;

namespace Quillfern.Game.Poker.Scene;

/// <summary>The place where the open tables hang.</summary>
public static class PokerScene
{
    public static Engine.Scene Scene { get; } = new(SceneNames.POKER_SCENE, Build);

    /// <summary>What an open table looks like, with the player's controls over it.</summary>
    public static PokerView Dress(PokerGame game) => new(game) { Above = { new PokerHud(game) } };

    private static Node Build()
    {
        var holder = new Node { Name = "PokerGamesHolder", Stretch = 0 };
        GamesController.Instance.Holder = holder;
        GamesController.Instance.MakeView = Dress;
        return new Node { Content = { holder, new MultiTableSelector(), new TableTools(ExternalCommunicationManager.Instance.Reachability) } };
    }
}
