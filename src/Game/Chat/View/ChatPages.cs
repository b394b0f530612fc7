/*
 * Shows one grid of items at a time, picked by the tabs. Show rebuilds that grid from the selected
 * tab, and it runs on enabling, on a change of tab, and when the recent items or the inventory
 * change. The selected tab is kept in RecentItems, so the next instance opens on it.
 */
using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Chat;

/// <summary>
/// Pages with emoticons, short texts and stickers. Those that the player used last come first. Items that the player doesn't own can be
/// bought.
/// </summary>
internal sealed class ChatPages : Frame
{
    private const float TABS_HEIGHT = 68, MARGIN = 16;
    private const float NARROW = 600;
    private const int SPRINGING = 6;

    /// <summary>
    /// The order has to match the tab labels in the constructor, since the tab index and LastPage
    /// both index this array.
    /// </summary>
    private static readonly MessageType[] m_Types = [MessageType.Emoticon, MessageType.ShortText, MessageType.Sticker];

    private readonly Action<Message> m_Send;
    private readonly OptionsSlider m_Tabs;
    private readonly ScrollView m_View = new() { Stretch = new Edges(MARGIN, TABS_HEIGHT + 2 * MARGIN, 0, 8) };

    /// <param name="page">The page that opens first. Null for the one used last.</param>
    public ChatPages(Vector2 size, Action<Message> send, MessageType? page = null) : base("ui/frame_well")
    {
        if (page is { } wanted) RecentItems.Instance.LastPage = Array.IndexOf(m_Types, wanted);
        (m_Send, Size) = (send, size);
        m_Tabs = new OptionsSlider(size.X - 2 * MARGIN, Text.Key("EMOTICONS"), Text.Key("SHORT_TEXTS"), Text.Key("STICKERS"))
        { Name = "ChatPages", Anchor = Anchors.Top, Y = -MARGIN, Type = size.X < NARROW ? 21 : 26 };
        m_Tabs.SetAsSelected(RecentItems.Instance.LastPage, animated: false);
        // Subscribed after the first selection, so that selecting the initial tab can't run Show
        // from the constructor.
        m_Tabs.OnSelectedSliderOptionIndexChanged += _ =>
        {
            m_View.Stop();
            m_View.Offset = Vector2.Zero;
            Show();
        };
        Add(m_Tabs);
        Add(m_View);
    }

    protected override void OnEnable()
    {
        Hear(RecentItems.Instance.Changed, Show);
        Hear(InventoryEvents.OnInventoryUpdated, Show);
        Show();
    }

    private void Show()
    {
        RecentItems.Instance.LastPage = m_Tabs.SelectedIndex;
        var type = m_Types[m_Tabs.SelectedIndex];
        m_View.Content.Clear();
        var (cell, items) = (ChatItem.SizeOf(type), RecentItems.Instance.GetAll(type));
        var width = Size.X - 2 * MARGIN;
        // Each column reserves at least 4 for its gap, and the rest of the width is shared out as
        // spacing. With a width of 600 and cells of 96, there are 6 columns with gaps of 4.
        var across = Math.Max(1, (int)(width / (cell.X + 4)));
        var page = new Grid(across, cell) { Anchor = Anchors.TopLeft, Spacing = new Vector2((width - across * cell.X) / across, 8) };
        for (var i = 0; i < items.Count; i++)
        {
            var item = items[i];
            var button = new ChatItem(type, item, pressed => ChatShop.Say(type, item, pressed, m_Send));
            page.Add(button);
            // The first six items grow in one after another, the last starting after 0.165
            // seconds.
            if (i >= SPRINGING) continue;
            button.Scale = Vector2.Zero;
            button.TweenScale(1, 0.5f, Ease.OutBack).Delay(i * 0.033f);
        }
        m_View.Content.Add(page);
    }
}
