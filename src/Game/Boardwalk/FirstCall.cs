using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Lessons;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Hub;

namespace Quillfern.Game.Boardwalk;

/// <summary>Explains once what the dice are for, to players who return from a table and have never rolled them.</summary>
internal sealed class FirstCall : PlayerManager<FirstCall>
{
    private const string TOLD = "TIP_BoardwalkExplanation";

    // The first scene after a log-in usually appears without this loading screen. So when the screen ends, the player has usually returned
    // from a table.
    protected override void OnCreate() => Hear(SceneLoadEvents.OnLoadingScreenEnded, Announce);

    private static bool HasNeverRolled => BoardwalkManager.Instance.BoardwalkData is { BoardwalkFirstRoll: true };

    private static void Announce()
    {
        var store = SaveAndLoadProxy.Instance;
        if (Stage.Current.Scenes.Current != SceneNames.MAIN_SCENE || store.HasKey(TOLD) || !HasNeverRolled) return;
        // Mr Halvestra congratulates the player on the last poker lesson now, and explains the board the next time.
        if (TutorialManager.Instance.IsPraiseDue) return;
        HubEvents.OnWordsWanted.Raise(
            new(HudPlace.Board, Text.Key("TIP_BOARDWALK_EXPLANATION"), () => store.SaveBool(TOLD, true), static () => HasNeverRolled));
        HubEvents.OnWordsWanted.Raise(
            new(HudPlace.Board, Text.Key("ROLL_NOW"), IsTrue: static () => HasNeverRolled && BoardwalkManager.Instance.CanRollDice));
    }
}
