using Quillfern.Engine;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Sounds;

namespace Quillfern.GameBase.Lobby;

/// <summary>
/// Plays music in the lobby, more quietly for new players who are still being shown around. It fades out when the player goes to a table, and
/// begins anew afterwards.
/// </summary>
public sealed class LobbyMusic : Singleton<LobbyMusic>
{
    protected override void OnCreate() => Hear(Stage.Current.Scenes.Loaded, Play);

    private static void Play(string scene)
    {
        float? volume = UserManager.Instance.Information.NeedsTutorial ? 0.4f : null;
        if (scene == SceneNames.MAIN_SCENE) SoundManager.Instance.FadeInSound(SoundNames.THEME, 1, volume);
        else SoundManager.Instance.FadeOutSound(SoundNames.THEME, 6, stops: true);
    }
}
