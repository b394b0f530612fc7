using Quillfern.Engine.Drawing;
using Quillfern.Protocol.Vault;

namespace Quillfern.Game.Vault;

/// <summary>The look of the vault. Looks for special days contain only what differs from the plain one.</summary>
public sealed record VaultVisuals
{
    private static readonly VaultVisuals m_Plain = new()
    {
        Title = "VAULT_TITLE",
        TitleVaultFull = "VAULT_FULL_TITLE",
        Subtitle = "VAULT_SUBTITLE",
        SubtitleVaultFull = "VAULT_FULL_SUBTITLE",
        LevelCircleImage = "ui/level_mark",
        Light = Colour.White,
    };

    private static readonly Dictionary<int, VaultVisuals> m_Multipliers = new()
    {
        [2] = new() { Subtitle = "VAULT_TWICE_SUBTITLE", SubtitleVaultFull = "VAULT_TWICE_FULL_SUBTITLE", Glow = "#FFB84A90" },
    };

    private static readonly Dictionary<string, VaultVisuals> m_Themes = new(StringComparer.OrdinalIgnoreCase)
    {
        [VaultThemes.WINTER] = new()
        {
            Title = "VAULT_WINTER_TITLE",
            Subtitle = "VAULT_WINTER_SUBTITLE",
            LevelCircleImage = "vault/winter_level",
            Adornment = "vault/winter",
            Light = "#F2F5FF",
        },
        [VaultThemes.HARVEST] = new()
        {
            Title = "VAULT_HARVEST_TITLE",
            Subtitle = "VAULT_HARVEST_SUBTITLE",
            LevelCircleImage = "vault/harvest_level",
            Adornment = "vault/harvest",
            Light = "#FFE2BE",
        },
    };

    /// <summary>The text keys of the title and subtitle, each also for a full vault.</summary>
    public string? Title { get; private init; }
    public string? TitleVaultFull { get; private init; }
    public string? Subtitle { get; private init; }
    public string? SubtitleVaultFull { get; private init; }

    public string? LevelCircleImage { get; private init; }

    /// <summary>
    /// How the names of the decorations' pictures begin. The decorations are on the door, on the bank and in the corners. Null for none.
    /// </summary>
    public string? Adornment { get; private init; }

    /// <summary>The colour of the light on the walls.</summary>
    public Colour? Light { get; private init; }

    /// <summary>The colour of the light behind the door; null for none.</summary>
    public Colour? Glow { get; private init; }

    /// <param name="theme">One of <see cref="VaultThemes"/>; empty for none.</param>
    public static VaultVisuals Of(int multiplier, string theme) =>
        m_Plain.Merge(m_Multipliers.GetValueOrDefault(multiplier)).Merge(m_Themes.GetValueOrDefault(theme));

    private VaultVisuals Merge(VaultVisuals? over) => over is null ? this : new()
    {
        Title = over.Title ?? Title,
        TitleVaultFull = over.TitleVaultFull ?? TitleVaultFull,
        Subtitle = over.Subtitle ?? Subtitle,
        SubtitleVaultFull = over.SubtitleVaultFull ?? SubtitleVaultFull,
        LevelCircleImage = over.LevelCircleImage ?? LevelCircleImage,
        Adornment = over.Adornment ?? Adornment,
        Light = over.Light ?? Light,
        Glow = over.Glow ?? Glow,
    };
}
