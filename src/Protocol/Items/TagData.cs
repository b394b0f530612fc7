using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Items;

/// <summary>A row of <c>tagList</c> in the game data.</summary>
public sealed class TagData : HttpRecord
{
    public int TagId;
    public string Name = "";

    protected override void Fields(JsonKeys keys)
    {
        TagId = keys.Int("tagId", TagId);
        Name = keys.Text("name", Name);
    }
}
