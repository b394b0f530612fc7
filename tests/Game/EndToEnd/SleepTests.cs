namespace Quillfern.Game.Tests.EndToEnd;

public sealed class SleepTests : GameTest
{
    [Theory]
    [InlineData(120, 0, false)]
    [InlineData(301, 0, true)]
    [InlineData(0.02f, 120, false)]
    [InlineData(0.02f, 301, true)]
    public void A_long_sleep_restarts_the_game(float seconds, double unseen, bool isAnew)
    {
        StartGame();
        SignIn();
        var player = User;
        // On some machines, the frame clock doesn't run during sleep.
        Host.Clock += unseen;
        Stage.Step(seconds);
        Wait(1);
        Assert.Equal(isAnew, User != player);
        if (isAnew) UntilLobby();
    }
}
