using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Wheels;

/// <summary>A slice of a wheel, with its prize.</summary>
public sealed class SpinningWheelSliceData : HttpRecord
{
    /// <summary>How rare a slice is. Each of the next three words is for a rarer one.</summary>
    public const string NONE = "none";
    public const string BIG = "big";
    public const string MEGA = "mega";
    public const string ULTRA = "ultra";

    /// <summary>The place of the slice, from 0 on. Slices are sent in order.</summary>
    public int Index;
    public string WinType = NONE;
    public Prize Reward = new();

    protected override void Fields(JsonKeys keys)
    {
        Index = keys.Int("index", Index);
        WinType = keys.Text("winType", WinType);
        Reward = keys.Record("reward", Reward) ?? new();
    }
}

/// <summary>The slices of a wheel.</summary>
public sealed class SpinningWheelConfigData : HttpRecord
{
    /// <summary>The number by which a token names its wheel.</summary>
    public int Id;

    /// <summary>The slices, clockwise.</summary>
    public IReadOnlyList<SpinningWheelSliceData> Slices = [];

    protected override void Fields(JsonKeys keys)
    {
        Id = keys.Int("id", Id);
        Slices = keys.List("slices", Slices);
    }
}

public sealed class SpinningWheelData : HttpRecord
{
    /// <summary>The free wheel.</summary>
    public const string DAILY = "daily_lucky";

    /// <summary>The golden wheel, into which the free one turns after its spin. Its spins are sold.</summary>
    public const string CONVERSION = "conversion_lucky";

    public string Type = "";

    /// <summary>The package with a token for one spin; 0 if the wheel can't be bought.</summary>
    public int PackageId;

    /// <summary>Whether the golden wheel follows today even if the free one has opened by itself.</summary>
    public bool ComesByItself;
    public SpinningWheelConfigData Config = new();

    protected override void Fields(JsonKeys keys)
    {
        Type = keys.Text("type", Type);
        PackageId = keys.Int("package_id", PackageId, unless: 0);
        ComesByItself = keys.Bool("byItself", ComesByItself, unless: false);
        Config = keys.Record("config", Config) ?? new();
    }
}
