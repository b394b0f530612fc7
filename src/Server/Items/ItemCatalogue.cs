using System.Text.Json.Nodes;
using Quillfern.Protocol.Items;

namespace Quillfern.Server.Items;

/// <summary>All kinds of items in the game. Features add their own when they begin.</summary>
public sealed class ItemCatalogue
{
    private readonly Dictionary<int, ItemData> m_All = [];
    private readonly List<string> m_Tags = [];

    public ItemCatalogue() => Add([.. StarterItems.All]);

    /// <summary>All items, sorted by their numbers. Clients list items in this order.</summary>
    public IReadOnlyList<ItemData> All => [.. m_All.Values.OrderBy(static item => item.ItemId)];

    public void Add(params ReadOnlySpan<ItemData> items)
    {
        foreach (var item in items)
        {
            foreach (var tag in item.TagNames.Except(m_Tags)) m_Tags.Add(tag);
            item.Tags = [.. item.TagNames.Select(tag => m_Tags.IndexOf(tag) + 1)];
            item.PromoDescription = item.Description;
            m_All.Add(item.ItemId, item);
        }
    }

    public ItemData? Find(long id) => m_All.GetValueOrDefault((int)Math.Clamp(id, 0, int.MaxValue));

    internal JsonArray TagList() => [.. m_Tags.Select(static (tag, i) => new TagData { TagId = i + 1, Name = tag }.ToJson())];
}
