using Quillfern.Game.Chat;
using Quillfern.Game.Tests.Support;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Tests.Chat;

public sealed class RecentItemsTests : GameTest
{
    private static int[] Words => [.. RecentItems.Instance.GetAll(MessageType.ShortText).Select(static item => item.ItemId)];

    [Fact]
    public void The_three_things_said_last_come_first_also_after_a_new_start()
    {
        StartGame();
        SignIn();
        var (all, changes) = (Words, 0);
        RecentItems.Instance.Changed.Add(() => changes++);
        foreach (var said in (int[])[1, 4, 3, 2, 3]) RecentItems.Instance.Add(MessageType.ShortText, all[said]);
        int[] expected = [all[3], all[2], all[4], all[0], all[1], .. all[5..]];
        Assert.Equal(5, changes);
        Assert.Equal(expected, Words);
        StartGame();
        UntilLobby();
        Until(static () => Words.Length > 0, "the words", 10);
        Assert.Equal(expected, Words);
    }
}
