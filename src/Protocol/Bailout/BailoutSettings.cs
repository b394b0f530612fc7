namespace Quillfern.Protocol.Bailout;

/// <summary>Names of the server's settings for players who have hardly any chips.</summary>
public static class BailoutSettings
{
    /// <summary>The template of the cheap table for players who can't pay for any other one.</summary>
    public const string SMALL_TABLE = "BAILOUT_POKER_TEMPLATE_ID";
}
