namespace Quillfern.GameBase.Core.Scenes;

public static class SceneNames
{
    public const string START_SCENE = "StartScene";
    public const string MAIN_SCENE = "MainScene";
    public const string POKER_SCENE = "PokerScene";
}
