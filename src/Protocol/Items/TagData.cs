using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Items;

/// <summary>The number and the name of a tag.</summary>
public sealed class TagData : HttpRecord
{
    /// <summary>The name of the list of all tags in the game data.</summary>
    public const string LIST = "tagList";

    public int TagId;
    public string Name = "";

    protected override void Fields(JsonKeys keys)
    {
        TagId = keys.Int("tagId", TagId);
        Name = keys.Text("name", Name);
    }
}
