namespace Quillfern.GameBase.Social;

/// <summary>Who of the player's friends and club is online, and at which table. Features that connect players build on it.</summary>
public sealed class SocialFeature : Feature
{
    public override void Begin()
    {
        _ = OnlineUsers.Instance;
        _ = StatusReports.Instance;
    }
}
