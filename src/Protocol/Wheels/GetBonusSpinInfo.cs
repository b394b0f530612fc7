using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Wheels;

/// <summary>Asks for the daily wheel, which players can spin for free every 20 hours.</summary>
public sealed class GetBonusSpinInfo : HttpRequest<BonusSpinInfo>
{
    public override string Path => "BonusSpin/get-bonus-spin-info";
}

public sealed class BonusSpinInfo : HttpResult
{
    /// <summary>The name of the game data's member for the mission to visit the wheel.</summary>
    public const string INTRODUCTION = "spinningWheelMission";

    /// <summary>When the player last spun the wheel, in server seconds; 0 for never.</summary>
    public long LastSpinAt;
    public long NextDailySpinStart;
    public bool HasDoneFirstSpin;

    /// <summary>The daily wheel, and the one into which it turns after the free spin. Null if there is none.</summary>
    public SpinningWheelData? SpinningWheel, ConversionWheel;

    public override string Name => "GetBonusSpinInfo";

    protected override void Fields(JsonKeys keys)
    {
        LastSpinAt = keys.Long("lastSpinAt", LastSpinAt);
        NextDailySpinStart = keys.Long("nextDailySpinStart", NextDailySpinStart);
        HasDoneFirstSpin = keys.Bool("hasDoneFirstSpin", HasDoneFirstSpin);
        SpinningWheel = keys.Record("spinningWheel", SpinningWheel);
        ConversionWheel = keys.Record("conversionWheel", ConversionWheel);
    }
}

/// <summary>Asks for the wheels that are spun with tokens.</summary>
public sealed class GetSpinningWheelConfigs : HttpRequest<SpinningWheelConfigs>
{
    /// <summary>The numbers of the wheels, which the items of the tokens name.</summary>
    public IReadOnlyList<int> Ids = [];

    public override string Path => "BonusSpin/get-spinning-wheel-configs";

    protected override void Fields(JsonKeys keys) => Ids = keys.Ints("spinningWheelConfigs", Ids);
}

public sealed class SpinningWheelConfigs : HttpResult
{
    public IReadOnlyList<SpinningWheelConfigData> Configurations = [];

    /// <summary>The themes that the wheels name by <see cref="SpinningWheelConfigData.ThemeId"/>.</summary>
    public IReadOnlyList<SpinningWheelThemeData> Themes = [];

    public override string Name => "GetSpinningWheelConfigs";

    protected override void Fields(JsonKeys keys)
    {
        Configurations = keys.List("configList", Configurations);
        Themes = keys.List("themeList", Themes);
    }
}
