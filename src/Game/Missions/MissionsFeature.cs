using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Notices;
using Quillfern.Game.Reminders;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.News;

namespace Quillfern.Game.Missions;

/// <summary>Tasks for each day and week, and those of hunts and manias. Their points open chests.</summary>
public sealed class MissionsFeature : Feature
{
    public override void Begin()
    {
        _ = MansionHunts.Instance;
        _ = ManiaMissions.Instance;
        _ = MissionCollectionManager.Instance;
        _ = MissionClaims.Instance;
        _ = MissionReminder.Instance;
        _ = MissionNotes.Instance;
        ServerNotices.Instance.Kinds[MissionNotices.OVER] = KeptChests.Describe;
        // Missions are rewarded with chests, and packs are found in these chests.
        ItemAction.Sources[ItemTypes.CHEST] = ItemAction.Sources[ItemTypes.CARD_PACK] = new(Text.Key("MISSIONS"), static _ =>
        {
            PopupManager.Instance.Show(new MissionBoard(MissionCollectionManager.Instance.Usual));
            return Task.CompletedTask;
        });
        Destinations.Add("show_daily_missions", static () => PopupManager.Instance.Show(new MissionBoard(MissionCollectionManager.Instance.Daily)));
        AddWay("show_mania_missions", static () => ManiaMissions.Instance.Controllers.FirstOrDefault(static mania => mania.IsShown));
        AddWay(Announcement.HUNT, static () => MansionHunts.Instance.Current);
    }

    public override IEnumerable<BaseHUDButton> InLobby =>
        [new MissionsHUDButton { Place = HudPlace.Notices }, new MansionHuntHUDButton { Place = HudPlace.Dog, Greeting = Text.Key("NEW_HUNT") }];
    public override IEnumerable<BaseHUDButton> AtTables =>
        [new MissionsHUDButton(isAtTable: true) { Place = HudPlace.Notices }, new MansionHuntHUDButton(isAtTable: true) { Place = HudPlace.Dog }];

    public override IEnumerable<Node> OnCard(Tournament table)
    {
        yield return new MissionUIHandler(table) { Position = new Vector2(144, 176) };
        if (table.Type == TournamentType.CashGame) yield return new HUBManiaDiscoBall { Position = new Vector2(80, 388) };
    }

    public override IEnumerable<Node> OnButton(TournamentType game) =>
        [new MissionUIHandler(game) { Position = new Vector2(142, 44), Scale = new Vector2(0.62f) }];

    public override IEnumerable<Node> OnDestination(string destination) => [new MissionUIHandler(destination)];

    public override IEnumerable<Node> OnTable(Tournament table) => [new MissionUIHandler(table)];

    /// <summary>Lets the mirror ball's lights drift over a table where a mania counts, when the player wins there.</summary>
    public override void AddTo(PokerPlayerView seat, TableView table)
    {
        if (seat is not PokerUserView) return;
        table.HandWon += Celebrate;
        seat.DestroyToken.Register(() => table.HandWon -= Celebrate);

        void Celebrate()
        {
            if (!ManiaMissions.Instance.Controllers.Any(mania => mania.IsShown && mania.Missions.Any(mission => mission.CountsAt(table.Game.Tournament)))) return;
            var lights = new BallLights { Scale = new Vector2(table.Layout.IsTall ? 0.62f : 1), Alpha = 0 };
            table.Lights.Insert(0, lights);
            lights.TweenAlpha(1, 0.3f).OnComplete(() => lights.TweenAlpha(0, 0.4f).Delay(1.3f).OnComplete(lights.Destroy));
        }
    }

    public override IEnumerable<(NotificationType Type, double Seconds)> ToComeBackFor
    {
        get
        {
            if (MissionCollectionManager.Instance.Daily is not { Achievement: not null, SecondsLeft: var left }) yield break;
            yield return (NotificationType.MissionsReady, left + Reminder.SomeMinutes);
            yield return (NotificationType.MissionsReady2, left + TimeManager.TIME_ONE_DAY_IN_SECONDS + Reminder.SomeMinutes);
            yield return (NotificationType.MissionsReady3, left + 3 * TimeManager.TIME_ONE_DAY_IN_SECONDS + Reminder.SomeMinutes);
        }
    }

    public override IReadOnlyList<Exhibit> Exhibits => MissionsExhibits.All;

    public override ErrorBox? WordsFor(ErrorMessageObject error) =>
        error.MessageCode == ClaimAchievement.REFUSED ? new("ACHIEVEMENT_CLAIM_FAILED_TITLE", "ACHIEVEMENT_CLAIM_FAILED_MESSAGE") : null;

    /// <summary>Adds a destination that leads to a list. The list is looked up again at each press, since it may have ended.</summary>
    private static void AddWay(string name, Func<MissionController?> find) => Destinations.Add(name, () =>
    {
        if (find() is { } list) PopupManager.Instance.Show(new MissionBoard(list));
    }, () => find() is not null);
}
