using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Adverts;

/// <summary>
/// The features in which the server allows adverts, and for each feature the percentage of players who can see them. A feature without a
/// value has no adverts.
/// </summary>
internal sealed class AdsSettings : HttpRecord
{
    /// <summary>Used if the server sends no settings.</summary>
    public static readonly AdsSettings Everything = new() { AllowAds = true, m_Switches = ForAll(true), m_Percentages = ForAll(100) };

    private Dictionary<AdPlacement, bool> m_Switches = ForAll(false);
    private Dictionary<AdPlacement, int> m_Percentages = ForAll(0);

    public bool AllowAds { get; private set; }

    public bool Allows(AdPlacement placement) => m_Switches[placement] && FeatureRollOut.IsFeatureEnabledForUser(m_Percentages[placement]);

    protected override void Fields(JsonKeys keys)
    {
        AllowAds = keys.Bool("AllowAds", AllowAds);
        keys.Inside("AdsSettings", inner => m_Switches = m_Switches.ToDictionary(static one => one.Key, one => inner.Bool($"{one.Key}", one.Value)));
        keys.Inside("AdsAvailabilityPercentage", inner =>
            m_Percentages = m_Percentages.ToDictionary(static one => one.Key, one => inner.Int($"{one.Key}", one.Value)));
    }

    private static Dictionary<AdPlacement, T> ForAll<T>(T value) => Enum.GetValues<AdPlacement>().ToDictionary(static placement => placement, _ => value);
}
