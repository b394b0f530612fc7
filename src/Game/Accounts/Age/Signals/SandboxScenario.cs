namespace Quillfern.Game.Accounts.Age.Signals;

/// <summary>The answers of a simulated store. Each type of store uses the properties that apply to it.</summary>
public sealed record SandboxScenario
{
    public bool ThrowsGenericException { get; init; }
    public bool ThrowsUnsupportdOsException { get; init; }
    public bool ThrowsSdkVersionOutdatedException { get; init; }
    public bool? SetEligible { get; init; }
    public bool? IsAdult { get; init; }
    public bool? AgeUnknownOrDeclined { get; init; }

    /// <summary>Seconds of delay before each answer.</summary>
    public int? Delay { get; init; }
    public AgeSignalsUserStatus? ExplicitUserStatus { get; init; }
    public int? ExplicitAgeLower { get; init; }
    public int? ExplicitAgeUpper { get; init; }

    public bool IsExplicit => ExplicitUserStatus is not null || ExplicitAgeLower is not null || ExplicitAgeUpper is not null;
}

public static class PredefinedScenarios
{
    private static readonly SandboxScenario m_Eligible = new() { SetEligible = true };

    public static SandboxScenario MinorUser { get; } = m_Eligible with { IsAdult = false };

    /// <summary>The scenarios by their names in the server's configuration. Upper and lower case make no difference.</summary>
    public static IReadOnlyDictionary<string, SandboxScenario> ByName { get; } = new Dictionary<string, SandboxScenario>(StringComparer.OrdinalIgnoreCase)
    {
        ["AdultUser"] = m_Eligible with { IsAdult = true },
        ["MinorUser"] = MinorUser,
        ["DeclaredAdult"] = m_Eligible with { ExplicitUserStatus = AgeSignalsUserStatus.Declared, ExplicitAgeLower = 18 },
        ["DeclaredMinor"] = m_Eligible with { ExplicitUserStatus = AgeSignalsUserStatus.Declared, ExplicitAgeLower = 13, ExplicitAgeUpper = 15 },
        ["SupervisedApprovalPending"] =
            m_Eligible with { ExplicitUserStatus = AgeSignalsUserStatus.SupervisedApprovalPending, ExplicitAgeLower = 13, ExplicitAgeUpper = 17 },
        ["SupervisedApprovalDenied"] =
            m_Eligible with { ExplicitUserStatus = AgeSignalsUserStatus.SupervisedApprovalDenied, ExplicitAgeLower = 13, ExplicitAgeUpper = 17 },
        ["AgeUnknownUser"] = m_Eligible with { AgeUnknownOrDeclined = true },
        ["IneligibleUser"] = new() { SetEligible = false },
        ["EligibleUser"] = m_Eligible,
        ["GenericException"] = m_Eligible with { ThrowsGenericException = true },
        ["UnsupportedOsException"] = m_Eligible with { ThrowsUnsupportdOsException = true },
        ["SdkVersionOutdatedException"] = m_Eligible with { ThrowsSdkVersionOutdatedException = true },
        ["LongDelay"] = m_Eligible with { Delay = 10 },
    };
}
