using Quillfern.Engine;
using Quillfern.Game.Chat;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Hud.Places;

namespace Quillfern.Game.Community;

/// <summary>
/// Shows the badge of the player's club on the button at tables, and how many messages wait for them there. Players who can't have a club yet
/// don't see the button.
/// </summary>
internal sealed class CommunityCaller : Component
{
    private const float BADGE = 44;

    /// <summary>Subscribes here and not in OnEnable, since a hidden button has to notice when the player reaches the level for clubs.</summary>
    protected override void OnCreate()
    {
        Hear(CommunityEvents.OnCommunityUpdated, Refresh);
        HearAny(UserEvents.OnLevelChanged, Refresh);
        HearAny(MessagingManager.Instance.OnChatUpdated, Count);
        Refresh();
    }

    private void Refresh()
    {
        if (Node is not RoundHUDButton button) return;
        var manager = CommunityManager.Instance;
        if (CommunityManager.CanJoinOrCreateCommunity || manager.CommunityID > 0) button.Show();
        else button.Hide();
        button.Picture = manager.UserCommunity is { } club ? new CommunityBadgeView(BADGE, club.Badge) : null;
        Count();
    }

    private void Count()
    {
        if (Node is RoundHUDButton button) button.People = CommunityManager.Instance.CommunityID > 0 ? CommunityTalk.Waiting : 0;
    }
}
