/*
 * Removes a friend's chat while its popup is open, then checks that the resulting message mentions
 * letters for a friend who has written and leaves them out for one who hasn't.
 */
using Quillfern.Engine.Ui;
using Quillfern.Game.Chat;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Chat;

public sealed class EndedFriendshipTests : StageTest
{
    private const int MARIGOLD = 2001, NEW_FRIEND = 2009;

    [Theory]
    [InlineData(MARIGOLD, true)]
    [InlineData(NEW_FRIEND, false)]
    public void Lost_letters_are_mentioned_only_if_there_were_any(int friend, bool hasWritten)
    {
        ShowExhibit("ChatPopup", "Private");
        PopupManager.Instance.Show(new ChatOpening(MessagingManager.Instance.GetChat(friend, Channel.Private)));
        Wait(1);
        MessagingManager.Instance.RemoveChat(friend, Channel.Private);
        Wait(1);
        // Single fails the test if the message is missing or shown twice; labels that aren't
        // active in the tree don't count.
        var message = Stage.Root.Find<Label>().Single(static label =>
            label.IsActiveInTree && label.Shown.StartsWith("You aren't friends any more.", StringComparison.Ordinal));
        Assert.Equal(hasWritten, message.Shown.Contains("letters", StringComparison.Ordinal));
    }
}
