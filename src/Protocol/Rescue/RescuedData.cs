using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Rescue;

/// <summary>The server has found its data damaged, and has saved what it could.</summary>
public sealed class RescuedData : HttpRecord
{
    /// <summary>Nothing was lost.</summary>
    public bool IsWhole;

    /// <summary>Where the damaged file is kept.</summary>
    public string File = "";

    protected override void Fields(JsonKeys keys)
    {
        IsWhole = keys.Bool("isWhole", IsWhole);
        File = keys.Text("file", File);
    }
}
