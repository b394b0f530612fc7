using Quillfern.Protocol.Http;
using Quillfern.Protocol.Promotions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Wheels;

/// <summary>A slice of a wheel, with its prize.</summary>
public sealed class SpinningWheelSliceData : HttpRecord
{
    /// <summary>How rare a slice is. Each of the following words stands for rarer slices than the one before.</summary>
    public const string NONE = "none";
    public const string BIG = "big";
    public const string MEGA = "mega";
    public const string ULTRA = "ultra";

    /// <summary>The position of the slice on the wheel, from 0 on.</summary>
    public int Index;
    public string WinType = NONE;

    /// <summary>The chance that a spin ends on this slice, in percent; 0 if the server doesn't say it. All slices are drawn equally large.</summary>
    public int Chance;
    public Prize Reward = new();

    protected override void Fields(JsonKeys keys)
    {
        Index = keys.Int("index", Index);
        WinType = keys.Text("winType", WinType);
        Chance = keys.Int("chance", Chance);
        Reward = keys.Record("reward", Reward) ?? new();
    }
}

/// <summary>The slices of a wheel.</summary>
public sealed class SpinningWheelConfigData : HttpRecord
{
    /// <summary>The wheel's number. A token names its wheel by this number.</summary>
    public int Id;

    /// <summary>The number of the theme in which the wheel is shown; 0 for the usual look.</summary>
    public int ThemeId;

    /// <summary>The slices, clockwise.</summary>
    public IReadOnlyList<SpinningWheelSliceData> Slices = [];

    /// <summary>The items of the boosters that each spin brings in addition to the prize; 0 for none.</summary>
    public int XpDoublerItemId, CommunityDoublerItemId, LeagueDoublerItemId;

    /// <summary>The items of all boosters that each spin brings.</summary>
    public IEnumerable<int> Boosters => ((int[])[XpDoublerItemId, CommunityDoublerItemId, LeagueDoublerItemId]).Where(static item => item != 0);

    protected override void Fields(JsonKeys keys)
    {
        Id = keys.Int("id", Id);
        ThemeId = keys.Int("themeId", ThemeId, unless: 0);
        Slices = keys.List("slices", Slices);
        XpDoublerItemId = keys.Int("xpDoublerItemId", XpDoublerItemId, unless: 0);
        CommunityDoublerItemId = keys.Int("communityDoublerItemId", CommunityDoublerItemId, unless: 0);
        LeagueDoublerItemId = keys.Int("leagueDoublerItemId", LeagueDoublerItemId, unless: 0);
    }
}

public sealed class SpinningWheelData : HttpRecord
{
    /// <summary>The daily wheel, which players can spin for free.</summary>
    public const string DAILY = "daily_lucky";

    /// <summary>The golden wheel, which appears when the daily wheel has been spun. Players have to buy its spins.</summary>
    public const string CONVERSION = "conversion_lucky";

    public string Type = "";

    /// <summary>The package with a token for one spin; 0 if spins of this wheel aren't sold.</summary>
    public int PackageId;
    public SpinningWheelConfigData Config = new();

    /// <summary>The wheel's colours and pictures; null for the usual look. Always sent, since other clients open no wheel without a theme.</summary>
    public SpinningWheelThemeData? Theme;

    protected override void Fields(JsonKeys keys)
    {
        Type = keys.Text("type", Type);
        PackageId = keys.Int("package_id", PackageId, unless: 0);
        Config = keys.Record("config", Config) ?? new();
        Theme = keys.Record("theme", Theme);
    }
}

/// <summary>The look of a wheel and its surroundings. Colours are texts such as "#FFD6F4". What is missing looks as usual.</summary>
public sealed class SpinningWheelThemeData : HttpRecord
{
    public int Id;

    /// <summary>The picture behind the wheel, and the colour by which it is multiplied.</summary>
    public GraphicData? Background;
    public string BackgroundColour = "";

    /// <summary>The colour of the light behind the wheel.</summary>
    public string GlowColour = "";

    /// <summary>
    /// The colour of the beams at the winning slice. Not empty for the usual colour, since some clients look for a drawing of this name.
    /// </summary>
    public string BeamColour = "default";

    /// <summary>The outer colours of the best slice, and of ordinary slices, which take turns.</summary>
    public string BestSliceColour = "", FirstSliceColour = "", SecondSliceColour = "";

    /// <summary>The pictures of the rim, the flipper and the spin button.</summary>
    public GraphicData? Rim, Flipper, Button;

    /// <summary>A picture of the top prize, on the wheel for tokens.</summary>
    public GraphicData? BestReward;

    /// <summary>The pictures in the lower corners, at the wheel for tokens.</summary>
    public GraphicData? Left, Right;

    protected override void Fields(JsonKeys keys)
    {
        Id = keys.Int("id", Id);
        Background = keys.Record("backgroundImage", Background);
        BackgroundColour = keys.Text("backgroundColor", BackgroundColour, unless: "");
        GlowColour = keys.Text("backgroundGlowColor", GlowColour, unless: "");
        BeamColour = keys.Text("lightBeamColor", BeamColour);
        BestSliceColour = keys.Text("jackpotSliceColor", BestSliceColour, unless: "");
        FirstSliceColour = keys.Text("primarySliceColor", FirstSliceColour, unless: "");
        SecondSliceColour = keys.Text("secondarySliceColor", SecondSliceColour, unless: "");
        Rim = keys.Record("wheelImage", Rim);
        Flipper = keys.Record("flipperImage", Flipper);
        Button = keys.Record("spinButtonBackgroundImage", Button);
        BestReward = keys.Record("jackpotRewardImage", BestReward);
        Left = keys.Record("sideImageLeft", Left);
        Right = keys.Record("sideImageRight", Right);
    }
}
