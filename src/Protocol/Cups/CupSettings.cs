namespace Quillfern.Protocol.Cups;

/// <summary>Names of the server's settings for recommending cups.</summary>
public static class CupSettings
{
    /// <summary>How many times a table's highest buy-in a player must own before its card lies on top.</summary>
    public const string SPARE_CUP_BUY_INS = "HIDE_SIT_N_GO_FACTOR";

    /// <summary>How many times a wheel's highest buy-in a player must own before buttons lead to it.</summary>
    public const string SPARE_WHEEL_BUY_INS = "SPIN_AND_PLAY_RECOMMENDED_MULTIPLIER";

    /// <summary>How many times a buy-in a player must own before a wheel proposes it.</summary>
    public const string SPARE_LEVEL_BUY_INS = "SPIN_AND_PLAY_RECOMMENDED_ID_MULTIPLIER";
}
