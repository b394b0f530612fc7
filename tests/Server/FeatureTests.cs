using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Quillfern.Protocol.Bailout;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Sockets;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Sockets;
using Quillfern.Server.Tables;
using Quillfern.Server.Tests.Support;

namespace Quillfern.Server.Tests;

public sealed class FeatureTests
{
    private Services? m_Services;

    private Services Services => m_Services ?? throw new InvalidOperationException("No feature has begun.");

    [Fact]
    public async Task A_failing_feature_leaves_no_changes_and_does_not_stop_play()
    {
        var server = new ServerFixture
        {
            Features =
            [
                services => new FailingFeature(m_Services = services),
                static _ => throw new InvalidOperationException("constructor"),
                static services => new HalfStored(services),
                static services => new HalfBegun(services),
                .. Features.All,
            ],
        };
        await server.InitializeAsync();
        using (var table = new Duel(await server.Seat([0, 1])))
        {
            var player = table.Players[0].Player;
            Assert.Equal("GetConfig", (await player.Ask("config/get-config")).Text("cmd"));
            using (var form = new FormUrlEncodedContent([new("data", player.Write([]))]))
            using (var answer = await player.Http.PostAsync("api/v1.0/failing/work.json", form))
                Assert.Equal(500, Assert.Single(JsonText.Parse(await answer.Content.ReadAsStringAsync()).Member("data").Objects("responseList"))
                    .Int("messageCode"));
            Assert.Equal(0, (await player.Ask("bailout/claim-bailout-chips")).Int("chipsReceived"));
            Assert.Equal(player.Id, (await player.Ask("user/get-profile")).Member("profile").Member("user").Int("userId"));
            // A feature that fails while it counts a hand must neither undo the hand nor let it count twice.
            for (var hand = 1; hand <= 3; hand++)
            {
                await table.PlayHand();
                await table.Players[0].Wait(TableCommands.ON_XP_GAINED);
                Assert.Equal(hand, (await player.Ask("config/get-game-data")).Member("pokerStats").Int("totalHandsPlayed"));
            }
            Assert.DoesNotContain(table.Players[0].Received, static message => message.Command == "never");
            Assert.Equal(40_000, (await server.Switch($$"""{"switch":"ledger","userId":{{player.Id}}}"""))["chips"]!.GetValue<long>());
        }
        var log = server.Log;
        Assert.All(
            ["Zones", "AddTo", "Configure", "AddGameData", "Describe", "Introduce", "Count", "Audit", "Work"],
            hook => Assert.Contains($"hook {hook}", log));
        Assert.DoesNotContain(log.Split('\n'), static line => line.Contains("fails and is passed over", StringComparison.Ordinal)
            && !line.Contains("failing", StringComparison.Ordinal)
                && !line.Contains("half", StringComparison.Ordinal) && !line.Contains("A feature", StringComparison.Ordinal));
        Assert.Equal(0, await server.Ask(_ => Services.Database.Number($"SELECT count(*) FROM failing")));
        Assert.Equal(0, await server.Ask(_ => Services.Database.Number($"SELECT count(*) FROM sqlite_schema WHERE name IN ('half_stored', 'half_begun')")));
        await server.DisposeAsync();
    }

    /// <summary>A feature that stores something in each hook, then fails.</summary>
    private sealed class FailingFeature(Services services) : Feature
    {
        public override string Name => "failing";
        public override IReadOnlyList<string> Storage => ["CREATE TABLE failing (hook TEXT)"];
        public override IEnumerable<IZone> Zones => throw Fault();
        public override void AddTo(Commands commands)
        {
            commands["failing/work"] = new(call =>
            {
                call.First.Add(Result.Of(new BailoutChipsClaimed()));
                call.Others.Add(Result.Of(new BailoutChipsClaimed()));
                throw Fault("Work");
            });
            throw Fault();
        }

        public override void Configure(JsonObject dataPairs, JsonObject gameConfig) => throw Fault();
        public override void AddGameData(Account player, JsonObject gameData) => throw Fault();
        public override void Describe(int player, JsonObject profile) => throw Fault();
        public override void Introduce(PokerPlayerData seated) => throw Fault();
        public override void Audit(int player, JsonObject ledger) => throw Fault();

        public override void Count(PlayedHand hand)
        {
            hand.TellAll("never", new EmptyRecord());
            throw Fault();
        }

        private InvalidOperationException Fault([CallerMemberName] string hook = "")
        {
            services.Database.Execute($"INSERT INTO failing (hook) VALUES ({hook})");
            return new($"hook {hook}");
        }
    }

    private sealed class HalfStored(Services services) : Feature
    {
        public override string Name => "half_stored";
        public override IReadOnlyList<string> Storage => ["CREATE TABLE half_stored (id INTEGER)", "CREATE TABLE ?"];
        public override void Begin() => services.Database.Execute($"DELETE FROM account");
    }

    private sealed class HalfBegun(Services services) : Feature
    {
        public override string Name => "half_begun";
        public override IReadOnlyList<string> Storage => ["CREATE TABLE half_begun (id INTEGER)"];

        public override void Begin()
        {
            services.Database.Execute($"INSERT INTO half_begun (id) VALUES (1)");
            throw new InvalidOperationException("begin");
        }
    }
}
