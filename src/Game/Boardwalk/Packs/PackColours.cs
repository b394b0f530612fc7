using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boardwalk.Packs;

/// <summary>The streets whose cards can be in a pack, by colour: first the frequent ones, then the rare ones.</summary>
internal sealed class PackColours : Stack
{
    private const float CARD = 78;

    public PackColours(ItemData pack) : base(isUpright: true)
    {
        Spacing = 18;
        AddLine(Text.Key("HIGH_CHANCE"), pack.CardPackRewards.Where(static card => card.IsLikely), CARD);
        AddLine(Text.Key("LOW_CHANCE"), pack.CardPackRewards.Where(static card => !card.IsLikely), CARD * 0.8f);
    }

    /// <summary>Adds a heading, and below it one card for each street colour.</summary>
    private void AddLine(Text name, IEnumerable<PackCard> cards, float size)
    {
        var row = new Row { Spacing = 10 };
        foreach (var picture in cards.Select(static card => ItemManager.Instance.GetItemData(card.Value)?.Drawing).OfType<string>().Distinct())
            row.Add(new Image(picture, size));
        if (row.Children.Count == 0) return;
        Add(new Label(name, TextLook.Faint, 26));
        Add(row);
    }
}
