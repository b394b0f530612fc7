using System.Reflection;
using System.Runtime.CompilerServices;
using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Breaks;
using Quillfern.Game.Items;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Reminders;
using Quillfern.GameBase;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Tables;

namespace Quillfern.Game.Tests.EndToEnd;

/// <summary>Whichever feature fails, the player reaches the lobby and can play.</summary>
public sealed class FailingFeatureTests : GameTest
{
    private readonly IReadOnlyList<Feature> m_All = GameFeatures.All;
    private bool m_IsManagerAway;

    /// <summary>The names of the buttons in a new player's lobby.</summary>
    private static readonly string[] m_Places =
    [
        "BlackjackHUDButton", "BoardButton", "FriendsButton", "LeagueButton", "LetterBoxButton", "MissionsButton",
            "SideGamesButton",
        "VaultButton", "WheelButton",
    ];

    /// <summary>
    /// The buttons that are missing in the lobby when a feature of the server fails. If the feature isn't listed here, no button is
    /// missing. Tables stay in any case, since the catalogue keeps them until the process ends.
    /// </summary>
    private static readonly Dictionary<string, string[]> m_Own = new()
    {
        ["items"] = ["BoardButton"],
        ["board"] = ["BoardButton"],
        ["leagues"] = ["LeagueButton"],
        ["vault"] = ["VaultButton"],
        ["wheels"] = ["WheelButton"],
    };

    public static TheoryData<string> ThoseOfTheGame => [.. GameFeatures.All.Select(static feature => feature.GetType().Name), "all"];
    public static TheoryData<int> ThoseOfTheServer => [.. Enumerable.Range(-1, Quillfern.Server.Features.All.Count + 1)];

    [Theory]
    [MemberData(nameof(ThoseOfTheGame))]
    public void The_game_goes_on_without_any_feature_of_its_own(string name)
    {
        Features.All = [.. m_All.Select(feature => name == "all" || feature.GetType().Name == name ? new Failing() : feature)];
        PlayHand();
    }

    /// <summary>The game uses each of these managers on the way to the tables. In each case, one of them fails.</summary>
    [Theory]
    [InlineData(typeof(SelfExcludeManager))]
    [InlineData(typeof(LocalNotificationsManager))]
    [InlineData(typeof(ItemManager))]
    [InlineData(typeof(InventoryManager))]
    [InlineData(typeof(GameEventsManager))]
    public void The_game_goes_on_without_a_manager(Type manager)
    {
        m_IsManagerAway = true;
        Features.All = [new Breaking(manager), .. m_All];
        PlayHand(() => Until(() => Stage.Root.Find("PlaySitNGoButton") is not null, "the card of cups", 10));
    }

    /// <param name="place">The index of the feature that fails; -1 for all of them.</param>
    [Theory]
    [MemberData(nameof(ThoseOfTheServer))]
    public void The_game_goes_on_without_any_feature_of_the_server(int place)
    {
        var names = Server.Ask(static game =>
        {
            var all = new List<string>();
            game.Features.Each(feature => all.Add(feature.Name));
            return all;
        });
        Server.StartWith([.. Quillfern.Server.Features.All.Select((make, i) => place < 0 || place == i ? static _ => throw Fault() : make)]);
        PlayHand(place < 0 ? null : () => Until(
            () => m_Places.Except(m_Own.GetValueOrDefault(names[place], []))
                .SequenceEqual(m_Places.Where(IsInLobby)), $"all but what belongs to {names[place]}", 10));

        bool IsInLobby(string name) => Stage.Root.Find(name) is { IsActiveInTree: true };
    }

    /// <param name="hasOther">Whether the player has another table open. They leave the one on the screen for the one that fails.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_whose_table_can_not_be_opened_finds_themselves_in_the_lobby_or_at_their_other_table(bool hasOther)
    {
        Server.Switch("""{"switch":"bots","perTable":2,"delay":0}""");
        StartGame();
        SignIn();
        var table = TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).First();
        var request = new TournamentRequest(table, table.MinBuyin);
        if (hasOther)
        {
            SitDownAt(request);
            TableStarter.Instance.StartTournament(request);
            Until(static () => GamesController.Instance is { Games.Count: 2, Active.Table.Seats.User: not null } all && all.Active == all.Games[1], "the seats", 60);
        }
        var tables = GamesController.Instance;
        var first = tables.Games.FirstOrDefault();
        tables.Offer(tables.GameOf(table)! with { Open = static _ => throw Fault() }, TournamentType.CashGame);
        if (hasOther) tables.Exchange(tables.Active!, request);
        else TableStarter.Instance.StartTournament(request);
        Until(() => ShowsKey("SOMETHING_WENT_WRONG_MESSAGE"), "the news", 30);
        Click("OkButton");
        if (hasOther) Until(() => tables.Active == first && Reachable("LeaveButton") is not null, "the other table", 10);
        else Until(() => SceneName == SceneNames.MAIN_SCENE && Reachable("PlayButton") is not null, "the lobby", 20);
        Expect(errors: 1);
    }

    public override void Dispose()
    {
        Features.All = m_All;
        // Callers of the manager fail, too.
        Forgive(line => m_IsManagerAway
            || line.Text.EndsWith("fails and is passed over.", StringComparison.Ordinal)
                || line.Text.StartsWith("Loading has stopped", StringComparison.Ordinal));
        base.Dispose();
    }

    private static InvalidOperationException Fault() => new("away");

    /// <param name="look">Runs in the lobby before the hand.</param>
    private void PlayHand(Action? look = null)
    {
        StartGame();
        SignIn();
        look?.Invoke();
        Server.Switch("""{"switch":"bots","perTable":1,"delay":0.1,"pauses":false,"seed":7}""");
        var table = TournamentManager.Instance.GetRecommendedCashGameTournament()!;
        SitDownAt(new(table, table.MaxBuyin));
        var (game, hands) = ((PokerGame)GamesController.Instance.Active!, 0);
        game.Events.OnDevideWin.Add((_, _) => hands++);
        game.Events.OnTurnStart.Add((_, _, player) =>
        {
            if (player.IsClientUser) game.Decisions.Answer(PokerPlayer.Action.CALL, 0);
        });
        Until(() => hands > 0, "the end of a hand", 30);
    }

    /// <summary>Replaces a manager by one that throws whenever it is used.</summary>
    private sealed class Breaking(Type manager) : Feature
    {
        public override void Begin()
        {
            var known = typeof(Singleton<>).MakeGenericType(manager);
            known.GetField("m_Instance", BindingFlags.NonPublic | BindingFlags.Static)!.SetValue(null, RuntimeHelpers.GetUninitializedObject(manager));
            known.GetField("m_Stage", BindingFlags.NonPublic | BindingFlags.Static)!.SetValue(null, Stage.Current);
        }
    }

    private sealed class Failing : Feature
    {
        public override IEnumerable<BaseHUDButton> InLobby => throw Fault();
        public override IEnumerable<BaseHUDButton> AtTables => throw Fault();
        public override IEnumerable<Node> OnPortrait => throw Fault();
        public override IEnumerable<Node> UnderChips => throw Fault();
        public override IEnumerable<HubCards> BesideCash => throw Fault();
        public override IEnumerable<Node> OnCard(Tournament table) => throw Fault();
        public override void AddTo(PokerPlayerView seat, TableView table) => throw Fault();
        public override bool HasTicket(Tournament table, long buyIn) => throw Fault();
        public override IEnumerable<HamburgerEntry> InMenu => throw Fault();
        public override IReadOnlyList<Exhibit> Exhibits => throw Fault();
        public override void Begin() => throw Fault();
        public override ErrorBox? WordsFor(ErrorMessageObject error) => throw Fault();
    }
}
