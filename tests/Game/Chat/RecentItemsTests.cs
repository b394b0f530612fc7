using Quillfern.Game.Chat;
using Quillfern.Game.Items;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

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

    [Fact]
    public void A_sticker_that_was_used_up_does_not_come_first_when_the_player_gets_it_again()
    {
        const int USED_UP = ItemIds.STICKERS + 1, KEPT = ItemIds.STICKERS + 2;
        StartGame();
        SignIn();
        foreach (var sticker in (int[])[KEPT, USED_UP])
        {
            Give(sticker);
            RecentItems.Instance.Add(MessageType.Sticker, sticker);
        }
        Assert.Equal([USED_UP, KEPT], First());
        Server.Ask(game => game.Purse.TryTake((int)User.UserID, Prize.Item(USED_UP)));
        _ = InventoryManager.Instance.Refresh();
        Until(static () => !InventoryManager.Instance.IsItemOwned(USED_UP), "the end of the stickers", 10);
        Give(USED_UP);
        Assert.Equal([KEPT, USED_UP], First());

        static int[] First() => [.. RecentItems.Instance.GetAll(MessageType.Sticker).Select(static item => item.ItemId).Take(2)];

        void Give(int sticker)
        {
            Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{sticker}},"amount":1}""");
            Until(() => InventoryManager.Instance.IsItemOwned(sticker), "the sticker", 10);
        }
    }

    [Fact]
    public void Things_of_firefly_week_are_listed_only_then_unless_the_player_owns_them()
    {
        const int FIREFLIES = ItemIds.STICKERS + 8;
        StartGame();
        SignIn();
        Assert.False(IsListed());
        Server.Switch($$"""{"switch":"give","userId":{{User.UserID}},"itemId":{{FIREFLIES}},"amount":1}""");
        Until(IsListed, "the gift", 10);
        Server.Ask(game => game.Purse.TryTake((int)User.UserID, Prize.Item(FIREFLIES)));
        Server.Switch("""{"switch":"event","kind":"fireflies","startsIn":0,"seconds":600}""");
        StartGame();
        UntilLobby();
        Until(IsListed, "the offer", 10);
        Assert.False(InventoryManager.Instance.IsItemOwned(FIREFLIES));

        static bool IsListed() => RecentItems.Instance.GetAll(MessageType.Sticker).Any(static item => item.ItemId == FIREFLIES);
    }
}
