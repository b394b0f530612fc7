using Quillfern.Engine.Gallery;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Items;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Hud.Menu;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Chat;

/// <summary>Talk at the tables and between friends, with pictures, ready-made lines, and a list of muted players.</summary>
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
        ItemAction.Uses[ItemTags.CHAT_STICKER] = new(Text.Key("USE"), static _ =>
        {
            PopupManager.Instance.Hide<InventoryPopup>();
            PopupManager.Instance.Show(new ChatOpening(ShowsPages: true, Page: MessageType.Sticker));
            return Task.CompletedTask;
        })
        { InPlaceOfButton = static () => CanTalk ? (Text?)null : Text.Key("AVAILABLE_IN_CHAT") };
    }

    /// <summary>Whether the player can write to anybody: at a table, or to a friend with whom they have a conversation.</summary>
    private static bool CanTalk =>
        GamesController.Instance.Active is not null || MessagingManager.Instance.GetChatsByChannel(Channel.Private).Any(static chat => chat.Visible);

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
