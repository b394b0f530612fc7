using Quillfern.Game.Chat;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Player;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Tests.Chat;

public sealed class UnreadLettersTests : StageTest
{
    /// <summary>The server dates letters by whole seconds, and one that follows a read letter at least a second later.</summary>
    [Fact]
    public void Letter_is_unread_even_if_it_arrives_in_the_second_after_the_last_read_one()
    {
        const int FRIEND = 2001;
        const long NOW = 1_767_225_600;
        ShowExhibit("ChatPopup");
        TimeManager.Instance.ServerTime = 1_000 * NOW + 700;
        MessagingManager.Instance.AddMessage(FRIEND, Channel.Private, new Message("Good night", MessageType.Free)
        { Sender = UserManager.Instance.Information.UserID, Timestamp = NOW });
        var chat = MessagingManager.Instance.GetChat(FRIEND, Channel.Private);
        Assert.Equal(0, chat.UnreadMessages);
        MessagingManager.Instance.AddMessage(FRIEND, Channel.Private, new Message("Wait!", MessageType.Free) { Sender = FRIEND, Timestamp = NOW + 1 });
        Assert.Equal(1, chat.UnreadMessages);
    }
}
