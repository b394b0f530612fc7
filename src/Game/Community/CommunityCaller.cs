using Quillfern.Engine;
using Quillfern.Game.Chat;
using Quillfern.GameBase.Hud.Places;

namespace Quillfern.Game.Community;

/// <summary>Shows the badge of the player's club on the button at tables, and how many messages wait for them there.</summary>
internal sealed class CommunityCaller : Component
{
    private const float BADGE = 44;

    protected override void OnCreate()
    {
        Hear(CommunityEvents.OnCommunityUpdated, Refresh);
        HearAny(MessagingManager.Instance.OnChatUpdated, Count);
        Refresh();
    }

    private void Refresh()
    {
        if (Node is not RoundHUDButton button) return;
        button.Picture = CommunityManager.Instance.UserCommunity is { } club ? new CommunityBadgeView(BADGE, club.Badge) : null;
        Count();
    }

    private void Count()
    {
        if (Node is RoundHUDButton button) button.People = CommunityManager.Instance.CommunityID > 0 ? CommunityTalk.Waiting : 0;
    }
}
