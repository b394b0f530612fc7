using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Cups;

/// <summary>
/// The ring or ticket that a table brings, how many of them the player has, and how many of the cups for the next one they have already won.
/// </summary>
internal sealed class RingProgress : Node
{
    private readonly Tournament m_Table;

    /// <summary>
    /// The ring or ticket for which the cups count. When a ring has been collected, the table may offer another one, as the poker party does.
    /// </summary>
    private readonly ItemData? m_Item;
    private readonly ProgressBar m_Bar;
    private readonly Node m_Ring;
    private readonly float m_RingSize;

    /// <param name="isLarge">Whether to use the large form, for a celebration.</param>
    /// <param name="missing">The number of cups that are left out at first and added while the player watches.</param>
    public RingProgress(Tournament table, bool isLarge = false, long missing = 0)
    {
        (m_Table, Size) = (table, isLarge ? new Vector2(548, 156) : new Vector2(396, 124));
        (m_Item, m_RingSize) = (TournamentAchievementManager.Instance.GetItemByTournament(table), isLarge ? 132 : 104);
        m_Bar = isLarge ? new ProgressBar(330, 32) { X = 74, Y = -24 } : new ProgressBar(248, 30) { X = 54, Y = -20 };
        m_Ring = new Node { X = isLarge ? -186 : -132 };
        var (won, all) = TournamentAchievementManager.Instance.CountCups(m_Table);
        Add(new Frame("ui/frame_sheet")
        {
            Name = "RingProgress",
            Stretch = 0,
            Content =
            {
                new Image("fx/glow", 240) { Active = isLarge, X = m_Ring.X, Tint = "#FFC85A90" },
                m_Ring,
                new Label(Words(isNearer: isLarge && won < all), TextLook.DarkBold, 25)
                {
                    Pivot = Anchors.Left,
                    Position = isLarge ? new Vector2(-98, 30) : new Vector2(-70, 26),
                    Size = new Vector2(isLarge ? 350 : 256, 54),
                    Wraps = true,
                    PrefersOneLine = true,
                    LineHeight = 1.05f,
                },
                m_Bar,
            },
        });
        m_Bar.SetProgress(Math.Max(0, won - missing), all);
    }

    private bool IsTicket => m_Item?.HasTag(ItemTags.TICKET) == true;

    /// <summary>Makes the small form. A press on it shows the ring with its gems, or explains the ticket.</summary>
    public static RingProgress Explained(Tournament table)
    {
        var way = new RingProgress(table);
        way.Add(new PressArea(way.Explain) { Name = "RingInfo", Stretch = 0 });
        return way;
    }

    /// <summary>Adds the last cup to the bar, and lets the ring jump.</summary>
    public void Fill()
    {
        var (won, all) = TournamentAchievementManager.Instance.CountCups(m_Table);
        m_Bar.SetProgress(won - 1, won, all);
        m_Ring.AnimateParticleReachedEnd();
    }

    protected override void OnEnable()
    {
        Hear(InventoryEvents.OnInventoryUpdated, ShowRing);
        ShowRing();
    }

    private Text Words(bool isNearer) => IsTicket
        ? Text.Key(isNearer ? "ONE_CUP_NEARER_TICKET" : "CUPS_EARN_TICKET")
        : Text.Key(isNearer ? "ONE_CUP_NEARER" : "CUPS_EARN_RING");

    private void Explain()
    {
        if (IsTicket) TipManager.Instance.ShowTip(CupTips.TicketOf(m_Table), force: true);
        else if (m_Item is { } ring) PopupManager.Instance.Show(new RingToWear(ring));
    }

    private void ShowRing()
    {
        m_Ring.Clear();
        if (m_Item is not { } item) return;
        var owned = InventoryManager.Instance.GetInventoryAmount(item);
        // A ring that the player hasn't won yet is shown as they would get it, and not in grey.
        m_Ring.Add(IsTicket ? new Image(item.Drawing, m_RingSize) { Alpha = owned > 0 ? 1 : 0.5f }
            : new RingView(item, Math.Max(1, owned), m_RingSize, showsCount: false));
        if (owned > 0)
            m_Ring.Add(new Frame("ui/label")
            {
                Size = new Vector2(60, 38),
                Y = -0.4f * m_RingSize,
                Content = { new Label($"{owned}×", TextLook.Gold, 23) { Name = "Won", MaxWidth = 48 } },
            });
    }
}
