namespace Quillfern.Game.Social;

public sealed class SocialFeature : Feature
{
    public override void Begin()
    {
        _ = OnlineUsers.Instance;
        _ = StatusReports.Instance;
    }
}
