using Quillfern.Engine;
using Quillfern.Game.Items;
using Quillfern.Game.Profiles;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Rings;

namespace Quillfern.Game.Rings;

/// <summary>Manages the rings: all that exist, the gems on them, and the one that the player wears.</summary>
public sealed class RingManager : PlayerManager<RingManager>
{
    private const int NONE = -1;
    private const float LONGEST_QUITTING = 2;

    private int m_Told = NONE;
    private RingUpgradeConfig? m_Config;

    /// <summary>Raised when the player has put on another ring, or the number of their rings may have changed.</summary>
    public readonly Event Changed = new();

    /// <summary>The item number of the ring that the player wears; -1 for none.</summary>
    public int Worn { get; private set; } = NONE;
    public int WornCount => (int)InventoryManager.Instance.GetInventoryAmount(Worn);

    private RingUpgradeConfig Config => m_Config ??= DataPairManager.Instance.GetRecord<RingUpgradeConfig>(RingUpgradeConfig.KEY);

    /// <summary>
    /// Returns the level of a ring that has been won this often. This is the first level with a limit above the number of wins, or else the
    /// last level. If the server has sent no levels for such rings, returns the first level of ordinary rings, or null if there is none either.
    /// </summary>
    public RingLevel? GetRingLevel(long amount, bool isEventRing) => LevelsOf(isEventRing) is { Count: > 0 } levels
        ? levels.FirstOrDefault(level => level.maxLevel > amount) ?? levels[^1]
        : Config.normalRings.FirstOrDefault();

    public RingTier TierOf(ItemData ring, long amount) => GetRingLevel(amount, IsEventRing(ring))?.Tier ?? RingTier.Default;

    /// <summary>Returns each gem that a ring can have, with the number of wins that the gem needs.</summary>
    public IReadOnlyList<(RingTier Tier, int From)> StepsOf(ItemData ring)
    {
        var levels = LevelsOf(IsEventRing(ring));
        return [.. levels.Select((level, i) => (level.Tier, i == 0 ? 1 : levels[i - 1].maxLevel))];
    }

    /// <summary>
    /// Returns the next gem of a ring that has been won this often, and how many more wins that gem takes. Null if there is no finer gem.
    /// </summary>
    public (RingTier Gem, long Wins)? NextGemOf(ItemData ring, long won) =>
        StepsOf(ring).FirstOrDefault(step => step.From > won) is { From: > 0 } next ? (next.Tier, next.From - won) : null;

    /// <summary>Returns all rings that exist. Rings of events come first.</summary>
    public IReadOnlyList<ItemData> GetAllRings() =>
        [.. ItemManager.Instance.GetAllItemsByAppearanceType(AppearanceTypes.RING).OrderByDescending(IsEventRing).ThenBy(static ring => ring.ItemId)];

    /// <summary>
    /// Puts a ring on. The server and other players learn of it when the player closes the profile, or the ring's popup if the profile
    /// isn't open.
    /// </summary>
    public void Wear(int ring)
    {
        if (Worn == ring) return;
        Worn = ring;
        Changed.Raise();
    }

    /// <summary>
    /// Puts on the first of these rings that the player has just got and hasn't had before. A ring that they have won again doesn't replace
    /// the one that they have chosen.
    /// </summary>
    internal void WearNew(IEnumerable<int> rings)
    {
        var ring = rings.FirstOrDefault(static ring => InventoryManager.Instance.GetInventoryAmount(ring) == 1, NONE);
        if (ring == NONE) return;
        Wear(ring);
        Send();
    }

    /// <summary>Shows a ring that the player has just won, and lets them put it on.</summary>
    public void Offer(ItemData ring) => PopupManager.Instance.Show(new RingToWear(ring) { IsNew = true });

    internal void Apply(int worn)
    {
        (m_Told, Worn) = (worn, worn);
        Changed.Raise();
    }

    protected override void OnCreate()
    {
        Hear(LoadEvents.OnGameDataRead, Load);
        Hear(InventoryEvents.OnInventoryUpdated, Refresh);
        // A ring that is collected while the game loads may be put on before the catalogue of items has arrived. It is reported after that.
        Hear(ItemEvents.OnAllItemsLoaded, Send);
        Hear(PopupEvents.OnPopupClosed, SendAfter);
        Stage.Current.BeforeQuitting += CloseProfile;
    }

    protected override void OnDestroy() => Stage.Current.BeforeQuitting -= CloseProfile;

    private static bool IsEventRing(ItemData ring) => ring.HasTag(ItemTags.SPECIAL_RING);

    private IReadOnlyList<RingLevel> LevelsOf(bool isEventRing) => isEventRing ? Config.eventRings : Config.normalRings;

    private void Load(GameData data) => Apply(HttpRecord.Read<RingOfPlayer>(data.All).Item);
    private void Refresh() => Changed.Raise();

    /// <summary>Closes the profile before the game quits, and waits until the server knows the ring that the player has put on there.</summary>
    private static async Task CloseProfile()
    {
        PopupManager.Instance.Hide<ProfilePopup>();
        var isLate = new RealSeconds(LONGEST_QUITTING);
        if (InventoryManager.Instance.IsOpeningItem) await Waits.WaitUntil(() => !InventoryManager.Instance.IsOpeningItem || isLate.IsOver());
    }

    /// <summary>
    /// Reports the player's ring to the server when they close the profile, or the popup of a ring that has opened elsewhere. This way,
    /// several changes cause only one report.
    /// </summary>
    private void SendAfter(BasePopup closed)
    {
        // In the profile the player can still choose another ring.
        if (closed is ProfilePopup || closed is RingEquipPopup && !PopupManager.Instance.IsPopupOpen<ProfilePopup>()) Send();
    }

    /// <summary>Reports the player's ring to the server if it has changed.</summary>
    private async void Send()
    {
        // Exhibits give the player rings without a connection.
        if (Worn == m_Told || !ExternalCommunicationManager.Instance.TokenIsSet) return;
        // While an answer about the last ring or another item is awaited, a report would be ignored. The player may put on yet another ring
        // in the meantime.
        while (InventoryManager.Instance.IsOpeningItem)
            if (!await Waits.WaitUntil(static () => !InventoryManager.Instance.IsOpeningItem, DestroyToken)) return;
        if (Worn == m_Told || ItemManager.Instance.GetItemData(Worn) is not { } ring) return;
        var before = m_Told;
        m_Told = Worn;
        if (await InventoryManager.Instance.UseItem(ring) || IsDestroyed) return;
        if (Worn == ring.ItemId) Apply(before);
        else m_Told = before;
    }
}
