using Quillfern.Protocol.Calendar;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Vault;
using Quillfern.Protocol.Wheels;
using Quillfern.Server.Calendar;

namespace Quillfern.Server.Wheels;

/// <summary>The looks of the fair in some seasons, and on weekends when the bank counts double.</summary>
internal static class WheelThemes
{
    private static readonly GraphicData m_TopPrize = new() { TextureUrl = "art/shop/chips_4" };

    /// <summary>The usual look. Sent all the same, since some clients only open wheels with a theme.</summary>
    private static readonly SpinningWheelThemeData m_Usual = new();

    private static readonly SpinningWheelThemeData m_Weekend = new()
    {
        Id = 1,
        BackgroundColour = "#FFD6F4",
        GlowColour = "#FF8FC850",
        BeamColour = "#FFC0E4",
        FirstSliceColour = "#E0709C",
        SecondSliceColour = "#FFE3F0",
        BestReward = m_TopPrize,
    };

    private static readonly SpinningWheelThemeData m_Harvest = new()
    {
        Id = 2,
        BackgroundColour = "#FFDDB0",
        FirstSliceColour = "#8C6A3C",
        SecondSliceColour = "#FFEFCF",
        BestReward = m_TopPrize,
        Rim = new() { TextureUrl = "art/wheel/ring_harvest" },
        Left = new() { TextureUrl = "art/vault/harvest_corner" },
        Right = new() { TextureUrl = "art/vault/harvest_corner" },
    };

    private static readonly SpinningWheelThemeData m_Winter = new()
    {
        Id = 3,
        Background = new() { TextureUrl = "art/scenes/fair_winter" },
        GlowColour = "#BFD8FF50",
        BeamColour = "#E4F0FF",
        BestSliceColour = "#D8434E",
        FirstSliceColour = "#9FB4CC",
        SecondSliceColour = "#F1F6FC",
        BestReward = m_TopPrize,
        Rim = new() { TextureUrl = "art/wheel/ring_winter" },
        Flipper = new() { TextureUrl = "art/wheel/flipper_winter" },
        Button = new() { TextureUrl = "art/ui/btn_round_blue" },
        Left = new() { TextureUrl = "art/vault/winter_corner" },
        Right = new() { TextureUrl = "art/vault/winter_corner" },
    };

    /// <summary>Returns the theme that all wheels have now.</summary>
    public static SpinningWheelThemeData Now(Services services) => services.Get<CalendarFeature>()?.SeasonAt(services.Clock.Seconds) switch
    {
        VaultThemes.HARVEST => m_Harvest,
        VaultThemes.WINTER => m_Winter,
        _ => services.Schedule.Now(GameEventKinds.VAULT_MULTIPLIER) is null ? m_Usual : m_Weekend,
    };
}
