/*
 * Checks when the social connection comes up, how it returns after a loss and when it stays down.
 * The tests bend the server's answers with switches, or act inside the server through Ask, and
 * then poll the state of the client's line. Switches that change the log-in data have to be set
 * before StartGame and SignIn.
 */
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Social;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Social;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Game.Tests.Social;

public sealed class SocialLineTests : GameTest
{
    private static SocialLayerManager Line => SocialLayerManager.Instance;

    [Fact]
    public void The_line_is_there_after_the_log_in_and_comes_back_after_each_loss()
    {
        StartGame();
        SignIn();
        Until(() => Line.IsUserConnectedToZone, "the line", 10);
        // The handler is added when the line is already up, so the count covers the returns and
        // not the first connection.
        var joined = 0;
        Line.Joined.Add(() => joined++);

        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => !Line.IsUserConnectedToZone, "the loss", 5);
        Assert.False(Line.Send("anything"));
        Until(() => joined == 1, "the way back", 10);

        Server.Ask(server =>
        {
            server.Features.Get<Server.Social.SocialFeature>()!.Line.Send((int)User.UserID, SocialCommands.ON_MAINTENANCE, new EmptyRecord());
            return true;
        });
        Until(() => !Line.IsUserConnectedToZone, "the maintenance", 5);
        Until(() => joined == 2, "the way back", 10);

        Server.Stop();
        Until(() => !Line.IsUserConnectedToZone, "the loss", 5);
        // The server is away for 20 seconds, so a client that gave up after an early failed
        // attempt would not pass the next check.
        Wait(20);
        Server.Start();
        Until(() => joined == 3, "the way back", 10);
    }

    [Fact]
    public void A_missing_address_of_the_social_connection_is_requested_again_every_two_minutes()
    {
        Server.Switch("""{"switch":"answer","path":"config/get-game-data","set":{"/socialServerStatus/dns":""}}""");
        // With times at 1, the first request gets an empty address and the second the real one. At
        // two minutes apart, they fall at about 120 and 240 seconds: the checks at 110 and 210
        // seconds find no connection, and the last wait runs until 270.
        Server.Switch("""{"switch":"answer","path":"smartfox/get-social-server-address","times":1,"set":{"/socialServerStatus/dns":""}}""");
        StartGame();
        SignIn();
        Wait(110);
        Assert.Equal(UserZoneStatus.NoConnection, Line.UserZoneStatus);
        Wait(100);
        Assert.Equal(UserZoneStatus.NoConnection, Line.UserZoneStatus);
        Until(() => Line.IsUserConnectedToZone, "the line", 60);
    }

    [Fact]
    public void A_server_without_a_social_connection_is_not_asked_for_its_address()
    {
        Server.Switch("""{"switch":"answer","path":"config/get-game-data","remove":["/socialServerStatus"]}""");
        StartGame();
        SignIn();
        // This is longer than the two minutes after which an address would be requested. Such a
        // request would get a usable answer here and bring the line up.
        Wait(130);
        Assert.Equal(UserZoneStatus.NoConnection, Line.UserZoneStatus);
    }

    [Fact]
    public void The_social_connection_is_not_restored_after_a_log_in_on_another_device()
    {
        StartGame();
        SignIn();
        Until(() => Line.IsUserConnectedToZone, "the line", 10);
        ExternalCommunicationEvents.OnErrorReceived.Raise(new ErrorMessageObject { MessageCode = 410 });
        // A cut alone is followed by a return, as the first test shows. The error raised before it
        // makes the difference.
        Server.Switch($$"""{"switch":"cut","userId":{{User.UserID}}}""");
        Until(() => !Line.IsUserConnectedToZone, "the loss", 5);
        Wait(9);
        Assert.Equal(UserZoneStatus.WaitingForReconnect, Line.UserZoneStatus);
    }

    [Fact]
    public void A_player_in_the_lobby_is_told_at_once_that_they_have_logged_in_on_another_device()
    {
        StartGame();
        SignIn();
        UntilOnline();
        PutNewsAway();
        // A second session is opened for the same account on the server, while the client in the
        // lobby does nothing itself.
        Server.Ask(server => server.Accounts.Open((int)User.UserID));
        Until(() => ShowsKey("USER_ALREADY_LOGGED_IN_MESSAGE"), "word of the other log-in", 5);
        Wait(9);
        Assert.Equal(UserZoneStatus.WaitingForReconnect, Line.UserZoneStatus);
    }
}
