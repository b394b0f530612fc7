using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Accounts;

/// <summary>A player's choices on the consent screen.</summary>
public sealed class Consent : HttpRecord
{
    /// <summary>The path of the command that stores the choices. It has no result.</summary>
    public const string PATH = "user/set-gdpr";

    /// <summary>Whether the player has seen the consent screen.</summary>
    public bool WasShown;
    public bool Analytics;
    public bool PersonalisedAds;
    public bool Remarketing;
    public bool Segmentation;
    public bool Newsletter;

    /// <summary>Whether the player has agreed to the newer of the two privacy policies.</summary>
    public bool HasAgreed;

    protected override void Fields(JsonKeys keys)
    {
        WasShown = keys.Bool("shownGdpr", WasShown);
        Analytics = keys.Bool("analytics", Analytics);
        PersonalisedAds = keys.Bool("personalisedAds", PersonalisedAds);
        Remarketing = keys.Bool("remarketing", Remarketing);
        Segmentation = keys.Bool("segmentation", Segmentation);
        Newsletter = keys.Bool("newsletter", Newsletter);
        HasAgreed = keys.Bool("consent", HasAgreed);
    }
}
