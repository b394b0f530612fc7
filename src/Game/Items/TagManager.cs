using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>The names of all tags by their numbers, from the game data.</summary>
public sealed class TagManager : PlayerManager<TagManager>
{
    private readonly Dictionary<int, TagData> m_TagList = [];

    public TagData? GetTagData(int tagID) => m_TagList.GetValueOrDefault(tagID);

    /// <summary>Returns the names of tags. Unknown tags are left out.</summary>
    internal IReadOnlyList<string> NamesOf(IEnumerable<int> tags) => [.. tags.Select(GetTagData).OfType<TagData>().Select(static tag => tag.Name)];

    protected override void OnCreate() => Hear(LoadEvents.OnGameDataRead, HandleTags);

    internal void HandleTags(IEnumerable<TagData> tags)
    {
        foreach (var tag in tags) m_TagList[tag.TagId] = tag;
    }

    private void HandleTags(GameData data) => HandleTags(data.All.Objects(TagData.LIST).Select(HttpRecord.Read<TagData>));
}
