using Quillfern.Server.Core;
using Quillfern.Server.Members;

namespace Quillfern.Server.Tests.Members;

public sealed class LoginTriesTests
{
    [Fact]
    public void A_sender_who_pretends_to_be_another_one_each_time_can_not_guess_without_end()
    {
        var tries = new LoginTries(new ServerClock(TimeProvider.System));
        Assert.InRange(Enumerable.Range(0, 1000).Count(i => tries.Begin("ada@example.org", $"desk {i}") == 0), 50, 200);
        Assert.Equal(0, tries.Begin("bea@example.org", "desk 1"));
    }
}
