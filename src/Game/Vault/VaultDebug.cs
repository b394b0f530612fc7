using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;

namespace Quillfern.Game.Vault;

/// <summary>Shows developers what the game knows about the vault.</summary>
internal sealed class VaultDebug : Node
{
    private readonly Label m_Info = new("", TextLook.Light, 22) { Name = "VaultInfo", Stretch = 20, Wraps = true, Align = Anchors.TopLeft };

    public VaultDebug()
    {
        (Anchor, Position, Size) = (Anchors.TopLeft, new Vector2(24, -150), new Vector2(420, 250));
        Add(new Frame("ui/frame_panel") { Stretch = 0, Alpha = 0.85f });
        Add(m_Info);
    }

    protected override void OnEnable()
    {
        Hear(VaultEvents.OnVaultChanged, Refresh);
        Hear(TimeEvents.OnSecondPassed, Refresh);
        Refresh();
    }

    private void Refresh()
    {
        var (manager, vault) = (VaultManager.Instance, VaultManager.Instance.VaultData ?? new());
        m_Info.Text = string.Create(CultureInfo.InvariantCulture, $"""
            CurrentValue: {vault.CurrentValue}
            MaxValue: {vault.MaxValue}
            Level: {vault.Level}
            ItemID: {vault.ItemID}
            PackageID: {vault.PackageID}
            Keys: {manager.Keys}
            Multiplier: {manager.MultiplierValue} ({manager.MultiplierTimeLeft} s)
            """);
    }
}
