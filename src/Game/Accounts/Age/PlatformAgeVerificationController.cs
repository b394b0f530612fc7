using Quillfern.Engine;
using Quillfern.Engine.Hosting;
using Quillfern.Game.Accounts.Age.Signals;
using Quillfern.GameBase;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Accounts.Age;

/// <summary>
/// Asks the store for the player's age, if the store can tell it and the server wants to know. If the store says that the player is an
/// adult, the game itself doesn't ask. A player who is too young, or who has to prove their age to the store first, can't play. In all
/// other cases, the store's answer changes nothing.
/// </summary>
public sealed class PlatformAgeVerificationController : Singleton<PlatformAgeVerificationController>
{
    private bool m_IsSandboxConfigured;

    public AgeVerificationService Service { get; } = new();

    /// <summary>Whether the store has confirmed since this start that the player is an adult.</summary>
    public bool VerificationPassed { get; private set; }

    /// <summary>Whether the log-in continues while the store is being asked. The name of the server's setting says the opposite.</summary>
    public static bool DontWait => DataPairManager.Instance.GetBool("WAIT_FOR_PLATFORM_AGE_GATE_PLUGIN");

    /// <summary>
    /// Asks the store. The task ends when the game may continue. If the player can't play, it only ends when it is cancelled.
    /// </summary>
    public async Task RunAsync(CancellationToken cancelled)
    {
        VerificationPassed = false;
        if (!Session.Instance.EnablePlatformAgeGate) return;
        var platform = ApplicationManager.Instance.Config.BuildPlatform;
        var section = PlatformAgeGateConfig.LoadFromJson(DataPairManager.Instance.GetString("PLATFORM_AGE_GATE_CONFIG", removeBackslash: true)).For(platform);
        if (section is not { Enabled: true }) return;
        if (section.TestMode && !m_IsSandboxConfigured)
        {
            m_IsSandboxConfigured = true;
            Service.Configure(new() { Scenario = section.BuildScenario() });
        }
        if (await IsBlocked(section, cancelled)) await Waits.WaitUntil(static () => false, cancelled);
    }

    private async Task<bool> IsBlocked(PlatformSection section, CancellationToken cancelled)
    {
        try
        {
            if (!section.IgnoreEligibility && !await Service.AgeVerification.IsEligibleForVerificationAsync(cancelled)) return false;
            var result = await Service.AgeVerification.VerifyIsAdultAsync(cancelled);
            VerificationPassed = result.Status == AgeVerificationStatus.VerifiedAdult;
            if (result.ShouldBlock)
            {
                AgeMemory.Block();
                PopupManager.Instance.Show(new AgeQuestion(static () => { }));
            }
            else if (!VerificationPassed) Log.Warning(
                $"[PlatformAgeVerification] Platform verification inconclusive (Status={result.Status}). Falling back to custom age gate.");
            return result.ShouldBlock;
        }
        catch (Exception fault)
        {
            Log.Warning($"[PlatformAgeVerification] Age verification failed: {fault.Message}. Falling back to custom age gate.");
            return false;
        }
    }
}
