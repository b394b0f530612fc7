using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tables;

/// <summary>What the player owns outside the tables. Seen only while he chooses what to pay.</summary>
public sealed class TablePurse : Node
{
    private const float SECONDS = 0.2f;

    private readonly PopupChipCounter m_Chips = new() { Name = "TablePurse", Position = new Vector2(420, -62), Active = false, IsLifted = true };

    public TablePurse()
    {
        Anchor = Anchors.TopLeft;
        Add(m_Chips);
    }

    protected override bool Arranges => true;
    protected override void Arrange() => Scale = new Vector2(WindowShape.Grown);

    protected override void OnEnable()
    {
        PopupEvents.OnPopupOpened += Look;
        PopupEvents.OnCurrentOpenPopupUpdated += Look;
    }

    protected override void OnDisable()
    {
        PopupEvents.OnPopupOpened -= Look;
        PopupEvents.OnCurrentOpenPopupUpdated -= Look;
    }

    /// <summary>The table's popups and those of the whole game lie over each other, so the one that was told of isn't always on top.</summary>
    private void Look(BasePopup? popup)
    {
        var popups = PopupManager.Instance;
        var isWanted = (popups.Top ?? (popups.ActivePopupManager as PopupLayer)?.Top) is { ShowsPurse: true };
        if (isWanted == m_Chips.Active) return;
        m_Chips.Active = isWanted;
        m_Chips.Alpha = 0;
        m_Chips.TweenAlpha(1, SECONDS, Ease.Linear).Replacing();
    }
}
