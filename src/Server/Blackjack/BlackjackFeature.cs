using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Cards;
using Quillfern.Protocol.Blackjack;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.LuckyDice;
using Quillfern.Protocol.Tables;
using Quillfern.Server.Http;
using Quillfern.Server.Sockets;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Blackjack;

/// <summary>Tables where everybody plays against the dealer.</summary>
public sealed class BlackjackFeature(Services services) : Feature
{
    public override string Name => "blackjack";

    public override IEnumerable<IZone> Zones => [new TableZone(BlackjackCommands.ZONE, services.Floor, services.Clock, services.Log)];

    public override void Begin() => services.Floor.Catalogue.Offer(BlackjackKind.All);

    public override void AddTo(Commands commands) => commands[JoinTable.BLACKJACK] =
        new JoinCommand(services.Floor, "PlayBlackjackGame", new()
        {
            IsIdText = true,
            ServerIp = $"{services.Sockets.Address}",
            ServerPort = services.Sockets.Port,
        }).ToCommand();

    public override void Configure(JsonObject dataPairs, JsonObject gameConfig)
    {
        dataPairs[BlackjackSettings.MOST_TABLES] = $"{BlackjackKind.MOST_TABLES}";
        dataPairs[LuckyDiceSettings.SHOWN_IN_LOBBY] = "true";
        dataPairs[BlackjackSettings.SPARE_BUY_INS] = "10";
    }

    /// <summary>Carries out the order "round" of a test, which prescribes the next round.</summary>
    public override JsonObject? Turn(string name, JsonElement order)
    {
        if (name != "round") return null;
        if (services.Floor.Find(order.Int("gameId")) is not BlackjackTable table) throw new FormatException("No blackjack is played there.");
        table.Script = new(
            order.Has("stacks") ? [.. order.Array("stacks").Select(static stack => stack.GetInt64())] : null,
            order.Has("cards") ? Card.ParseAll(order.Text("cards")) : null,
            order.Array("moves").Select(static move => (move[0].GetInt32(), $"{move[1]}", move[2].GetInt64())));
        return [];
    }
}
