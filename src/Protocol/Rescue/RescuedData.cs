using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Rescue;

/// <summary>The server's data were damaged, and the server has recovered what it could.</summary>
public sealed class RescuedData : HttpRecord
{
    /// <summary>The name of the member for this record in the game data.</summary>
    public const string KEY = "rescued";

    /// <summary>Whether everything was recovered.</summary>
    public bool IsWhole;

    /// <summary>The path of the damaged file. The server hasn't deleted it.</summary>
    public string File = "";

    protected override void Fields(JsonKeys keys)
    {
        IsWhole = keys.Bool("isWhole", IsWhole);
        File = keys.Text("file", File);
    }
}
