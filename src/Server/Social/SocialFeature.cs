using System.Text.Json.Nodes;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;
using Quillfern.Server.Core;
using Quillfern.Server.Http;
using Quillfern.Server.Sockets;
using Quillfern.Server.Tables;

namespace Quillfern.Server.Social;

/// <summary>The social connection, with everything that depends on who is online.</summary>
public sealed class SocialFeature : Feature
{
    private readonly Services m_Services;

    public SocialFeature(Services services)
    {
        (m_Services, Line, People) = (services, new(services), new(services.Accounts));
        Presence = new(Line, People, services.Floor, services.Clock);
        Calls = new(services, Line, People);
        services.Purse.Levelled += Presence.Change;
        // The server knows the player's data and seats itself, but passes changes on sooner.
        Line.On<UpdateMemberData>(SocialCommands.UPDATE_MEMBER, (player, _) => Presence.Change(player));
        Line.On<UpdateRoomStatus>(SocialCommands.UPDATE_ROOM, (player, _) => Presence.Change(player));
    }

    public override string Name => "social";

    public override IReadOnlyList<string> Storage => TableCalls.Storage;

    public SocialLine Line { get; }

    public People People { get; }

    public Presence Presence { get; }

    public TableCalls Calls { get; }

    public override IEnumerable<IZone> Zones => [Line];

    public override void Open()
    {
        Presence.Open();
        Calls.Begin();
    }

    public override void Count(PlayedHand hand)
    {
        Calls.Count(hand);
        // Players who left the table before the end of the hand aren't sent its result, so their games load the player's state again.
        AskToReload(hand.Players.Where(static player => !player.IsConnected).Select(static player => player.Player));
    }

    public override void AskToReload(params IEnumerable<int> players) => Line.Send(players, SocialCommands.ON_STANDING_CHANGED, new EmptyRecord());

    public override void AddTo(Commands commands)
    {
        commands.On<GetSocialServerAddress, SocialServerAddressResult>((_, _) => new() { Server = Status });
        commands.On<GetOthersHere, OthersHereResult>((call, _) => new()
        {
            Names = [.. Line.Connected.Where(player => player != call.PlayerId).Select(People.Find).OfType<Person>().Select(static person => person.Name)],
        });
    }

    public override void AddGameData(Account player, JsonObject gameData) => new SocialServerAddressResult { Server = Status }.AddTo(gameData);

    private SocialServerStatus Status => new() { Address = $"{m_Services.Sockets.Address}", Port = m_Services.Sockets.Port, Status = "online" };
}
