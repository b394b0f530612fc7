/*
 * Draws a text panel with the vault's data, the player's keys and the vault's multiplier and theme
 * events. Enabling the node subscribes Refresh and fills the text once. Refresh reads everything
 * anew from VaultManager and, through Describe, from GameEventsManager, so only the label's text
 * is kept here.
 */
using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Calendar;
using Quillfern.GameBase.Core.Events;
using Quillfern.Protocol.Calendar;

namespace Quillfern.Game.Vault;

/// <summary>Shows developers what the game knows about the vault.</summary>
internal sealed class VaultDebug : Node
{
    private readonly Label m_Info = new("", TextLook.Light, 22) { Name = "VaultInfo", Stretch = 20, Wraps = true, Align = Anchors.TopLeft };

    public VaultDebug()
    {
        (Anchor, Position, Size) = (Anchors.TopLeft, new Vector2(24, -150), new Vector2(620, 300));
        Add(new Frame("ui/frame_panel") { Stretch = 0, Alpha = 0.85f });
        Add(m_Info);
    }

    protected override void OnEnable()
    {
        Hear(VaultEvents.OnVaultChanged, Refresh);
        // The seconds left of an event run down without a change to the vault, so the text is also
        // rebuilt on this event.
        Hear(TimeEvents.OnSecondPassed, Refresh);
        // The events only tell of later changes. Without this call the label would stay empty
        // until the first of them.
        Refresh();
    }

    private void Refresh()
    {
        // While there is no vault data, a new object takes its place, so the panel shows default
        // values instead of failing on null.
        var (manager, vault) = (VaultManager.Instance, VaultManager.Instance.VaultData ?? new());
        m_Info.Text = string.Create(CultureInfo.InvariantCulture, $"""
            CurrentValue: {vault.CurrentValue}
            MaxValue: {vault.MaxValue}
            Level: {vault.Level}
            ItemID: {vault.ItemID}
            PackageID: {vault.PackageID}
            Keys: {manager.Keys}
            Multiplier: {Describe(GameEventKinds.VAULT_MULTIPLIER, static data => $"{data.Multiplier}")}
            Theme: {Describe(GameEventKinds.VAULT_THEME, static data => data.Theme)}
            """);
    }

    /// <summary>Describes the vault's event of a kind, with its times in server seconds. If there are several, the earliest one.</summary>
    private static string Describe(string kind, Func<GameEventData, string> valueOf)
    {
        // If all events of the kind are inactive, nothing is left to choose from and the result is
        // "none".
        var events = GameEventsManager.Instance.GetEvents(kind).Where(static one => one.State != GameEventState.Inactive);
        return events.MinBy(static one => one.Data.StartDate) is { } one
            ? $"{valueOf(one.Data)}, {one.State}, {one.Data.StartDate} to {one.Data.EndDate}, {one.SecondsLeft} s left" : "none";
    }
}
