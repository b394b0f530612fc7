namespace Quillfern.Server.Tables;

/// <summary>How fast tables play and who fills them. Only tests change it.</summary>
public sealed class Pace
{
    /// <summary>False for clients that show nothing.</summary>
    public bool HasPauses { get; set; } = true;

    /// <summary>Null to let the table decide.</summary>
    public int? BotsPerTable { get; set; }

    /// <summary>Draws the bots and their moves.</summary>
    public Random Random { get; set; } = new();

    /// <summary>Shuffles in place of the cryptographic source.</summary>
    public Random? Shuffler { get; set; }
}
