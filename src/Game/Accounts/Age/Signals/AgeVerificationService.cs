namespace Quillfern.Game.Accounts.Age.Signals;

public enum Store
{
    Apple,
    Google,
    Amazon,
    Editor,
}

/// <summary>
/// Creates the age verification for a store. If there is a scenario, a simulated store gives its answers, unless that store can't be
/// simulated.
/// </summary>
public sealed record AgeVerificationBuilder
{
    public Store Store { get; init; } = Store.Google;
    public SandboxScenario? Scenario { get; init; }

    /// <summary>Seconds after which a request for the player's age is given up; null for no limit.</summary>
    public double? QueryTimeout { get; init; }
    public double? EligibilityTimeout { get; init; }

    public IAgeVerification Build() => Store switch
    {
        Store.Apple when Scenario is not null => new IosAgeVerification(new AgeRangeServiceBridgeSandbox(Scenario), QueryTimeout),
        Store.Apple => new IosAgeVerification(null, QueryTimeout, EligibilityTimeout),
        Store.Google => new GoogleAgeVerification(Scenario is null ? null : new AgeSignalsBridge(new AgeSignalsApiSandbox(Scenario)), QueryTimeout),
        // This store can't be simulated. Without the device's database of users, every request fails.
        Store.Amazon => new AmazonAgeVerification(null, QueryTimeout),
        Store.Editor => new EditorAgeVerification(Scenario, QueryTimeout, EligibilityTimeout),
        _ => new EditorAgeVerification(),
    };
}

/// <summary>Creates the age verification when it is first needed. A new configuration replaces it.</summary>
public sealed class AgeVerificationService
{
    private AgeVerificationBuilder m_Builder = new();
    private IAgeVerification? m_AgeVerification;

    public IAgeVerification AgeVerification => m_AgeVerification ??= m_Builder.Build();

    public void Configure(AgeVerificationBuilder builder) => (m_Builder, m_AgeVerification) = (builder, null);
}
