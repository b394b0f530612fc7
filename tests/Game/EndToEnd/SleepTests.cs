using Quillfern.Game.Tests.Support;

namespace Quillfern.Game.Tests.EndToEnd;

public sealed class SleepTests : GameTest
{
    [Theory]
    [InlineData(120, false)]
    [InlineData(301, true)]
    public void Only_a_long_sleep_begins_the_game_anew(float seconds, bool isAnew)
    {
        StartGame();
        SignIn();
        var player = User;
        Stage.Step(seconds);
        Wait(1);
        Assert.Equal(isAnew, User != player);
        if (isAnew) UntilLobby();
    }
}
