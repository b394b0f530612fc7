using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <param name="Selected">
/// The item that is selected first. If null, a new item is selected, or else the first one that the player has.
/// </param>
public sealed record Belongings(ItemData? Selected = null) : IPopupArguments<InventoryPopup>;

/// <summary>The player's inventory, which looks like a cupboard. It updates itself when the player gains or uses something.</summary>
public sealed class InventoryPopup : BasePopup<Belongings>
{
    /// <summary>Seconds after which an opening chest has faded in and covers the shelves.</summary>
    private const float CHEST_FADE_SECONDS = 0.4f;

    private static readonly Vector2 m_CupboardPlace = new(-258, -18), m_PanelPlace = new(450, -18);

    /// <summary>
    /// The pause after the next item has been selected by itself. The player may still be pressing the button for the one that is used up.
    /// </summary>
    private readonly Haste m_Next = new();

    /// <summary>Whether the next item may still be covered, for example by the prizes from a chest. The pause then begins again after them.</summary>
    private bool m_IsNextCovered;

    /// <summary>The update that waits until an item has been opened. Null if nothing has been opened yet.</summary>
    private Routine? m_Opening;

    private Node m_Body = new();
    private Cupboard? m_Cupboard;
    private ItemPanel? m_Panel;
    private ItemInfo? m_Info;
    private ShelfPlan m_Plan = new([]);
    private ItemData? m_Selected;
    private long m_Amount;

    private static InventoryManager Inventory => InventoryManager.Instance;

    protected override Node Build()
    {
        m_Body = new Node();
        m_Plan = new([]);
        m_Cupboard = null;
        // An item that was asked for is shown even if the player has none of it.
        if (Arguments.Selected is { } wanted) (m_Selected, m_Amount) = (InventoryManager.ShownFor(wanted), 0);
        else
        {
            // Belongings that are already open keep their selection. If the catalogue has been fetched again since then, it has another record
            // of the same item.
            var last = m_Selected is { } shown && IsOwned(shown) ? ItemManager.Instance.GetItemData(shown.ItemId) : null;
            m_Selected = Inventory.DisplayItemList.SelectMany(static group => group.Items).FirstOrDefault(Inventory.IsNew) ?? last;
        }
        Refresh();
        if (m_Selected is not null) m_Cupboard?.JumpTo(m_Selected);
        return new PopupPanel(Text.Key("BELONGINGS"), Hide) { Size = new Vector2(1480, 880), Y = -20, Content = { m_Body } };
    }

    protected override void OnShown()
    {
        Hear(InventoryEvents.OnInventoryUpdated, FollowInventory);
        Hear(PopupEvents.OnCurrentOpenPopupUpdated, Uncover);
    }

    protected override void OnHidden()
    {
        m_Selected = null;
        // When the program ends, the manager may already be gone.
        if (InventoryManager.HasInstance) Inventory.ForgetNewItems();
    }

    /// <summary>
    /// Updates everything after a change of the inventory. While a chest is being opened, the update waits until the chest covers the shelves.
    /// Otherwise, they would show too early what was in it, since the inventory has changed several times by then.
    /// </summary>
    private void FollowInventory()
    {
        if (m_Opening is { IsDone: false }) return;
        if (Inventory.IsOpeningItem && IsEnabled) m_Opening = Run(RefreshAfterOpening());
        else Refresh();
    }

    private IEnumerator RefreshAfterOpening()
    {
        yield return new Until(static () => !Inventory.IsOpeningItem);
        var fade = new Seconds(CHEST_FADE_SECONDS);
        yield return new Until(() => fade.IsOver() || !PopupManager.Instance.IsPopupOpen<ChestRewardPopup>());
        Refresh();
    }

    /// <summary>Shows the present inventory.</summary>
    private void Refresh()
    {
        var (before, plan) = (m_Plan, new ShelfPlan(Inventory.DisplayItemList));
        m_Plan = plan;
        if (!plan.Spots.Any(static spot => IsOwned(spot.Item)))
        {
            m_Cupboard = null;
            m_Body.Clear();
            m_Body.Add(new EmptyCupboard());
            return;
        }
        if (m_Cupboard is null) Furnish();
        var isThere = plan.Spots.Any(spot => spot.Item == m_Selected);
        if (!isThere || m_Amount > 0 && !IsOwned(m_Selected!))
        {
            m_Selected = NextTo(m_Selected, before, plan);
            // While the popup is being built, nothing has been used up yet.
            m_IsNextCovered = before.Spots.Count > 0;
            if (m_IsNextCovered) m_Next.Begin(Haste.LONG);
        }
        m_Cupboard?.Show(plan);
        ShowSelected();
    }

    private void Uncover(BasePopup? top)
    {
        if (!m_IsNextCovered || top != this) return;
        m_IsNextCovered = false;
        m_Next.Begin(Haste.LONG);
    }

    private void Furnish()
    {
        m_Body.Clear();
        m_Info = new ItemInfo(leansLeft: true) { Position = m_PanelPlace + ItemPanel.InfoButton + new Vector2(0, 44) };
        m_Panel = new ItemPanel(m_Info.Show) { Position = m_PanelPlace, Haste = m_Next };
        m_Cupboard =
            new Cupboard(Select, item => new(Inventory.GetDisplayAmount(item), item == m_Selected, Inventory.IsNew(item))) { Position = m_CupboardPlace };
        m_Body.Add(m_Cupboard, m_Panel, m_Info);
    }

    private void Select(ItemData item)
    {
        (m_Selected, m_IsNextCovered) = (item, false);
        Inventory.ForgetNewItem(item);
        m_Cupboard?.Refresh();
        ShowSelected();
    }

    private void ShowSelected()
    {
        if (m_Selected is null) return;
        m_Amount = Inventory.GetDisplayAmount(m_Selected);
        m_Panel?.Show(m_Selected, m_Amount);
        m_Panel?.TakesFocusAfter = m_Cupboard?.Find(m_Selected.LanguageKeyName);
    }

    private static bool IsOwned(ItemData item) => Inventory.GetDisplayAmount(item) > 0;

    /// <summary>
    /// Returns what to select when an item is used up: the nearest item of the same type, or else the nearest of any type.
    /// </summary>
    private static ItemData? NextTo(ItemData? gone, ShelfPlan before, ShelfPlan now)
    {
        var earlier = before.Spots.Select(static spot => spot.Item).TakeWhile(item => item != gone).ToHashSet();
        ItemData[] owned = [.. now.Spots.Select(static spot => spot.Item).Where(IsOwned)];
        return Nearest(owned.Where(item => item.Type == gone?.Type)) ?? Nearest(owned);

        // Items that follow the used one come first.
        ItemData? Nearest(IEnumerable<ItemData> items) => items.FirstOrDefault(item => !earlier.Contains(item)) ?? items.LastOrDefault();
    }
}
