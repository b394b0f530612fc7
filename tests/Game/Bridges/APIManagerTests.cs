/*
 * Registers three recording bridges for different platforms, starts the hub for Steam and checks
 * which of them are started, told and disposed of. They share the list m_Heard, so its order is
 * the order of the calls.
 */
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Configuration;

namespace Quillfern.Game.Tests.Bridges;

public sealed class APIManagerTests : StageTest
{
    private readonly List<string> m_Heard = [];

    [Fact]
    public void A_failing_bridge_harms_neither_the_reporter_nor_the_others()
    {
        var hub = APIManager.Instance;
        // This one is for iOS alone, so no "phone" entry may appear.
        hub.AddAPIProxy(() => new Bridge(m_Heard, "phone", false), BuildPlatform.IOS);
        hub.AddAPIProxy(() => new Bridge(m_Heard, "broken", true), BuildPlatform.Steam, BuildPlatform.IOS);
        hub.AddAPIProxy(() => new Bridge(m_Heard, "sound", false), BuildPlatform.Steam);
        hub.Init(BuildPlatform.Steam);
        hub.ReportAPIAction(APIActionList.LEVEL_CHANGED, 3, 2);
        // LOG_OUT is not among InterestedActions, so it must add no entry.
        hub.ReportAPIAction(APIActionList.LOG_OUT);
        Assert.Equal(["broken starts", "sound starts", "broken: levelChanged 3 2", "sound: levelChanged 3 2"], m_Heard);
        Expect(errors: 1);
        hub.Node.DestroyNow();
        Assert.Equal("sound ends", m_Heard[^1]);
    }

    private sealed class Bridge(List<string> heard, string name, bool fails) : IAPIProxy, IDisposable
    {
        public IReadOnlyCollection<string> InterestedActions { get; } = [APIActionList.LEVEL_CHANGED];
        public void Start() => heard.Add($"{name} starts");

        public void ReportAction(string action, object?[] arguments)
        {
            // The entry is written before the throw, which proves that the failing bridge was
            // reached.
            heard.Add($"{name}: {action} {string.Join(' ', arguments)}");
            if (fails) throw new InvalidOperationException("a fault");
        }

        public void Dispose() => heard.Add($"{name} ends");
    }
}
