using System.Text.Json;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Accounts.Age.Signals;
using Quillfern.GameBase.Core.Configuration;

namespace Quillfern.Game.Accounts.Age;

/// <summary>The server's settings for asking a store about the player's age.</summary>
public sealed record PlatformSection
{
    public bool Enabled { get; init; }

    /// <summary>Whether a simulated store gives the answers, for tests.</summary>
    public bool TestMode { get; init; }

    /// <summary>
    /// Whether the store is asked for the player's age immediately. Otherwise, it is first asked whether it knows the player.
    /// </summary>
    public bool IgnoreEligibility { get; init; }
    public string? Scenario { get; init; }
    public int? AgeLower { get; init; }
    public int? AgeUpper { get; init; }
    public string? UserStatus { get; init; }

    public SandboxScenario BuildScenario()
    {
        var scenario = PredefinedScenarios.ByName.GetValueOrDefault(Scenario ?? "") ?? PredefinedScenarios.MinorUser;
        if (AgeLower is null && AgeUpper is null && string.IsNullOrWhiteSpace(UserStatus)) return scenario;
        return scenario with
        {
            ExplicitAgeLower = AgeLower ?? scenario.ExplicitAgeLower,
            ExplicitAgeUpper = AgeUpper ?? scenario.ExplicitAgeUpper,
            ExplicitUserStatus = Enum.TryParse<AgeSignalsUserStatus>(UserStatus, ignoreCase: true, out var status)
                ? status
                : scenario.ExplicitUserStatus ?? AgeSignalsUserStatus.Verified,
        };
    }
}

public sealed record PlatformAgeGateConfig
{
    private static readonly JsonSerializerOptions m_Reading = new() { PropertyNameCaseInsensitive = true };

    public PlatformSection? Ios { get; init; }
    public PlatformSection? Android { get; init; }

    /// <summary>Returns the settings for a store. Null for stores that the game doesn't ask, and if the server sends none.</summary>
    public PlatformSection? For(BuildPlatform platform) => platform switch
    {
        BuildPlatform.GooglePlay => Android,
        BuildPlatform.IOS => Ios,
        _ => null,
    };

    public static PlatformAgeGateConfig LoadFromJson(string raw)
    {
        if (string.IsNullOrWhiteSpace(raw)) return new();
        try
        {
            return JsonSerializer.Deserialize<PlatformAgeGateConfig>(raw, m_Reading) ?? new();
        }
        catch (JsonException fault)
        {
            Log.Warning($"[PlatformAgeVerification] Failed to parse PLATFORM_AGE_GATE_CONFIG: {fault.Message}. Using defaults.");
            return new();
        }
    }
}
