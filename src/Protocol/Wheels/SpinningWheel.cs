using Quillfern.Protocol.Http;
using Quillfern.Protocol.Purse;

namespace Quillfern.Protocol.Wheels;

/// <summary>One of the places on a wheel, and what lies there.</summary>
public sealed class SpinningWheelSliceData : HttpRecord
{
    /// <summary>How rare a prize is: this and the next three.</summary>
    public const string NONE = "none";
    public const string BIG = "big";
    public const string MEGA = "mega";
    public const string ULTRA = "ultra";

    /// <summary>Slices are told in order, the first is 0.</summary>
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

/// <summary>What lies on a wheel.</summary>
public sealed class SpinningWheelConfigData : HttpRecord
{
    /// <summary>By which a token knows its wheel.</summary>
    public int Id;

    /// <summary>Clockwise.</summary>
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

    /// <summary>The wheel into which the free one turns, and which costs something.</summary>
    public const string CONVERSION = "conversion_lucky";

    public string Type = "";

    /// <summary>Brings a token for one turn; 0 for a wheel that can't be bought.</summary>
    public int PackageId;

    /// <summary>Today it follows the free turn also when that has come by itself.</summary>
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
