using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Rescue;

/// <summary>The server has found its data damaged, and has recovered what it could.</summary>
public sealed class RescuedData : HttpRecord
{
    /// <summary>Whether nothing was lost.</summary>
    public bool IsWhole;

    /// <summary>The path of the damaged file, which is kept.</summary>
    public string File = "";

    protected override void Fields(JsonKeys keys)
    {
        IsWhole = keys.Bool("isWhole", IsWhole);
        File = keys.Text("file", File);
    }
}
