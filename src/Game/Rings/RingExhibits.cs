using Quillfern.Engine;
using Quillfern.Engine.Gallery;
using Quillfern.Game.Items;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Rings;

namespace Quillfern.Game.Rings;

public static class RingExhibits
{
    private static readonly (string Ring, long Won)[] m_Rings =
        [("lantern", 12), ("acorn", 1), ("fern", 3), ("fox", 0), ("lake", 0), ("moon", 21), ("owl", 6), ("rose", 0)];

    public static IReadOnlyList<Exhibit> All { get; } =
    [
        new("RingEquipPopup", static () => new Node { Stretch = 0, Content = { new Backdrop { Shade = 0.1f }, new PopupLayer() } },
            Show("Fern", 3), Show("On the hand", 1), Show("Emerald", 6), Show("Not won yet", 8), Show("Won again", 7, isNew: true),
            Show("New", 2, isNew: true, worn: 2)),
        new("RingsAtTable", static () =>
        {
            FillTray();
            var room = SampleTable.Room(4, 2_500, 437_300, 96_000, 1_242_000, 287_750, 278_000, 166_750, 640_000, 25_000, 351_900);
            // Everybody has won their ring often enough for an emerald.
            foreach (var (i, player) in room.playerData.Index()) (player.UserRingID, player.UserRingCount) = (i % m_Rings.Length + 1, 21);
            return SampleTable.Make(room);
        }),
    ];

    /// <summary>Fills the ring tray for the gallery.</summary>
    /// <param name="settings">Data pairs that the exhibit needs besides those of the rings.</param>
    public static void FillTray(params KeyValuePair<string, string>[] settings)
    {
        DataPairManager.Instance.Init([.. settings, new(RingUpgradeConfig.KEY, """
            {"normalRings":[{"tier":"Default","maxLevel":2},{"tier":"Gold","maxLevel":5},{"tier":"Diamond","maxLevel":10},{"tier":"Ruby",
             "maxLevel":20},{"tier":"Emerald","maxLevel":50}]}
            """)]);
        ItemManager.Instance.Apply(new ItemsResult
        {
            ItemList = [.. m_Rings.Select(static (ring, i) => new ItemData
            {
                ItemId = i + 1,
                Type = ItemTypes.APPEARANCE,
                AppearanceType = AppearanceTypes.RING,
                LanguageKeyName = "RING_" + ring.Ring.ToUpperInvariant(),
                ImageUrl = "art/rings/ring_" + ring.Ring,
                ShopPriceValue = 1,
            })],
            Inventory = [.. m_Rings.Select(static (ring, i) => new OwnedItem { ItemId = i + 1, Amount = ring.Won }).Where(static row => row.Amount > 0)],
        });
        RingManager.Instance.Apply(1);
        Offer(TournamentManager.Instance.Tournaments);
    }

    /// <summary>Lets the player win one of the rings at each table.</summary>
    internal static void Offer(IEnumerable<Tournament> tables) => TournamentAchievementManager.Instance.Apply(new RingProgressResult
    {
        Rings = [.. tables.Zip(m_Rings.Index(), static (table, ring) => new AchievementData
        {
            Type = MissionTypes.RING,
            Locations = [table.SaloonId],
            Progress = 7,
            Levels = [new() { Level = 1, Target = 10, Rewards = [Prize.Item(ring.Index + 1)] }],
        })],
    });

    private static ExhibitState Show(string name, int ring, bool isNew = false, int worn = 1) => new(name, node => node.AddComponent(new RunOnStart(() =>
    {
        FillTray();
        RingManager.Instance.Apply(worn);
        ((PopupLayer)node.Children[1]).Show(new RingToWear(ItemManager.Instance.GetItemData(ring)!) { IsNew = isNew });
    })));
}
