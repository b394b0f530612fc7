using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Accounts;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Lessons;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Lessons;

/// <summary>Welcomes new players until they have seen the welcome to its end, and teaches poker at tables of its own.</summary>
public sealed class LessonsFeature(Services services) : Feature
{
    /// <summary>
    /// The name of the welcome in the schedule, where it is planned for every day. Servers for tests follow no plan, so only tests that
    /// switch the welcome on have to sit through it.
    /// </summary>
    private const string WELCOME = "welcome";

    public override string Name => "lessons";

    public override IReadOnlyList<string> Storage => LessonStore.Storage;

    public override void Begin()
    {
        services.Floor.Catalogue.Offer(LessonKind.All);
        services.Schedule.Plan(WELCOME, Rhythms.Daily);
    }

    public override void AddGameData(Account player, JsonObject gameData) =>
        new LearntLessons { Lessons = LessonStore.LearntBy(services.Database, player.Id) }.AddTo(gameData);

    public override void AddTo(Commands commands) => commands.On<EndTutorial, TutorialEnded>((call, _) =>
    {
        EndWelcome(call.PlayerId);
        return new();
    });

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig) => dataPairs[LessonSettings.OFFERED_TO_NEWCOMERS] = "true";

    public override void Admit(int player, LoggedIn loggedIn)
    {
        if (services.Schedule.Now(WELCOME) is not null && loggedIn.IsNew)
            services.Database.Execute($"INSERT INTO newcomer (account) VALUES ({player})");
        loggedIn.NeedsTutorial = services.Database.Query($"SELECT 1 FROM newcomer WHERE account = {player}", static _ => true).Any();
    }

    /// <summary>
    /// Ends the welcome of players who have played, for clients that never report its end. These would hide the player's chips after each
    /// log-in, until the player has been welcomed once more.
    /// </summary>
    public override void Count(PlayedHand hand)
    {
        foreach (var player in hand.Players) EndWelcome(player.Player);
    }

    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != WELCOME) return null;
        if (order.Bool("on")) services.Schedule.FollowPlan(WELCOME);
        else services.Schedule.Stage(WELCOME, 0, 0);
        return [];
    }

    private void EndWelcome(int player) => services.Database.Execute($"DELETE FROM newcomer WHERE account = {player}");
}
