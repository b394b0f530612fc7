using Quillfern.Game.Chat;
using Quillfern.Game.Tests.Support;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Tests.Chat;

public sealed class RecentItemsTests : GameTest
{
    [Fact]
    public void The_face_that_was_sent_last_comes_first_also_after_a_new_start()
    {
        StartGame();
        SignIn();
        var last = RecentItems.Instance.GetAll(MessageType.Emoticon)[2].ItemId;
        RecentItems.Instance.Add(MessageType.Emoticon, last);
        StartGame();
        UntilLobby();
        Until(static () => RecentItems.Instance.GetAll(MessageType.Emoticon).Count > 0, "the faces", 10);
        Assert.Equal(last, RecentItems.Instance.GetAll(MessageType.Emoticon)[0].ItemId);
    }
}
