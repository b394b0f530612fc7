using System.Numerics;
using Quillfern.Engine.Input;
using Quillfern.Game.Tests.Support;

namespace Quillfern.Game.Tests.EndToEnd;

public sealed class SleepTests : GameTest
{
    [Theory]
    [InlineData(120, 0, false)]
    [InlineData(301, 0, true)]
    [InlineData(0.02f, 120, false)]
    [InlineData(0.02f, 301, true)]
    public void After_a_long_sleep_only_the_player_s_first_move_starts_the_game_again(float seconds, double unseen, bool isAnew)
    {
        StartGame();
        SignIn();
        var player = User;
        // On some machines, the frame clock doesn't run during sleep.
        Host.Clock += unseen;
        Stage.Step(seconds);
        Wait(5);
        Assert.Same(player, User);
        Stage.Pointer.Post(new InputEvent(InputKind.Move, new Vector2(300, 12)));
        Wait(1);
        Assert.Equal(isAnew, User != player);
        if (isAnew) UntilLobby();
    }
}
