namespace Quillfern.Protocol.ScratchCards;

/// <summary>Names of the server's settings for scratch cards.</summary>
public static class ScratchCardSettings
{
    /// <summary>Whether there is a kiosk.</summary>
    public const string IS_OFFERED = "SCRATCH_CARDS_AVAILABLE";
}
