using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;

namespace Quillfern.Game.Ui;

/// <summary>The player's chips. What he has won counts up when it arrives; what he pays is gone at once.</summary>
public sealed class PopupChipCounter : Node
{
    private const float COUNT_SECONDS = 0.6f;

    private readonly Image m_Icon = new("icons/chips", 84) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 14 };
    private readonly Label m_ChipLabel = new("", TextLook.Gold, 32) { Name = "Chips", Anchor = Anchors.Left, X = 64 };
    private long m_Shown;

    public PopupChipCounter(float width = 330)
    {
        Size = new Vector2(width, 62);
        m_ChipLabel.MaxWidth = width - 84;
        Add(new Frame("ui/hud_counter") { Stretch = 0 });
        Add(m_Icon);
        Add(m_ChipLabel);
    }

    protected override void OnEnable()
    {
        UserEvents.OnChipsChanged += Follow;
        Wallet.Instance.Shown += Follow;
        m_Shown = Wallet.Instance.ShownChips;
        m_ChipLabel.Text = Amounts.StringFormatCurrencyWithoutSymbol(m_Shown);
    }

    protected override void OnDisable()
    {
        UserEvents.OnChipsChanged -= Follow;
        if (Wallet.HasInstance) Wallet.Instance.Shown -= Follow;
    }

    private void Follow(long chips, bool decreased) => Follow();

    private void Follow()
    {
        var now = Wallet.Instance.ShownChips;
        if (now == m_Shown) return;
        var seconds = now > m_Shown ? COUNT_SECONDS : 0;
        if (now > m_Shown) m_Icon.AnimateParticleReachedEnd();
        m_ChipLabel.CurrencyCountTo(m_Shown, now, seconds, Ease.OutQuad);
        m_Shown = now;
    }
}
