using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Hud.Menu;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Profiles;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Chat;

public sealed class ChatFeature : Feature
{
    public override void Begin()
    {
        _ = MessagingManager.Instance;
        _ = MuteList.Instance;
        _ = RecentItems.Instance;
        _ = PrivateTalk.Instance;
        _ = TableTalk.Instance;
        _ = TableTalkView.Instance;
        _ = BotManager.Instance;
    }

    public override IEnumerable<BaseHUDButton> AtTables =>
    [
        new RoundHUDButton("icons/chat", static () => PopupManager.Instance.Show(new ChatOpening())) { Name = "ChatButton", Place = HudPlace.Chat },
        new RoundHUDButton("icons/emoji", TableTalkView.ToggleQuickChat) { Name = "QuickChatButton", Place = HudPlace.Emoticons },
    ];

    public override IEnumerable<ProfileTool> ForPlayer(PlayerProfile player)
    {
        var id = (int)player.UserId;
        yield return new("icons/mute", Text.Key(MuteList.Instance.IsPlayerMuted(id) ? "UNMUTE" : "MUTE"), () => MuteList.Instance.AskToChange(id, player.Name));
    }

    public override IEnumerable<SettingsEntry> InSettings => [new("icons/mute", "MUTED_PLAYERS", static () => PopupManager.Instance.Show<MutedPlayersPopup>())];

    public override IReadOnlyList<Exhibit> Exhibits => ChatExhibits.All;
}
