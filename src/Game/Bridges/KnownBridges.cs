using Quillfern.Game.Bridges.Analytics;
using Quillfern.Game.Bridges.Outside;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Configuration;

namespace Quillfern.Game.Bridges;

/// <summary>Lists the bridges to outside services, with the platforms on which each of them runs.</summary>
internal static class KnownBridges
{
    /// <param name="emailAddress">Returns the address of the e-mail account that this device remembers, empty for none.</param>
    public static void Add(BuildPlatform platform, Func<string> emailAddress)
    {
        APIManager.Instance.AddAPIProxy(static () => new BreadcrumbBridge(), platform);
        APIManager.Instance.AddAPIProxy(static () => new FirebaseAPIProxy(new RecordedAppAnalytics()), BuildPlatform.GooglePlay, BuildPlatform.IOS);
        APIManager.Instance.AddAPIProxy(static () => new KafkaAPIProxy(), Enum.GetValues<BuildPlatform>());
        APIManager.Instance.AddAPIProxy(() => new HelpshiftAPIProxy(new RecordedHelpDesk(), emailAddress), BuildPlatform.GooglePlay, BuildPlatform.IOS);
        APIManager.Instance.AddAPIProxy(
            static () => new AppsFlyerAPIProxy(new RecordedAttribution(), APIManager.Instance),
            BuildPlatform.GooglePlay, BuildPlatform.IOS, BuildPlatform.Steam, BuildPlatform.MicrosoftStore);
        APIManager.Instance.Init(platform);
    }
}
