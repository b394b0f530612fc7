using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Notices;

namespace Quillfern.Game.Notices;

/// <summary>Asks players to choose another name or portrait if the server has found theirs offensive.</summary>
internal static class HurtfulLooks
{
    public static void AddTo(ServerNotices notices)
    {
        // The notices whose message waits or is open. Until the player has closed it, each new list of notices contains them, too.
        var asked = new HashSet<int>();
        notices.Kinds[Notice.OFFENSIVE_NAME] = notice => Ask(notice, Text.Key("YOUR_NAME"), Text.Key("OFFENSIVE_NICKNAME_MESSAGE"));
        notices.Kinds[Notice.OFFENSIVE_PORTRAIT] = notice => Ask(notice, Text.Key("YOUR_PORTRAIT"), Text.Key("OFFENSIVE_AVATAR_MESSAGE"));

        // Returns null, since the notice isn't to appear in the letter box.
        Notification? Ask(Notice notice, Text title, Text message)
        {
            if (asked.Add(notice.Id)) PopupManager.Instance.EnqueuePopup(new MessagePopupParams { Title = title, Message = message, CloseAction = PutAway });
            return null;

            async void PutAway()
            {
                await notices.PutAway(notice);
                asked.Remove(notice.Id);
            }
        }
    }
}
