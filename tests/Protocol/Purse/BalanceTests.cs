/*
 * Checks that a balance is taken from a message only if it carries a number. Without one, or with
 * a bank that is a bare amount, null or missing, the result is null and not an exception.
 */
using System.Text.Json;
using Quillfern.Protocol.Purse;
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tests.Purse;

public sealed class BalanceTests
{
    /// <summary>Other servers number no balances, or send only the chips.</summary>
    [Theory]
    [InlineData("""{"bank":{"chips":500,"gold":3,"number":7}}""", 500L)]
    [InlineData("""{"bank":{"chips":500,"gold":3}}""", null)]
    [InlineData("""{"bank":500}""", null)]
    [InlineData("""{"bank":null}""", null)]
    [InlineData("{}", null)]
    public void Only_a_numbered_balance_counts(string message, long? chips)
    {
        Assert.Equal(chips, Balance.In(JsonDocument.Parse(message).RootElement)?.Chips);
        // The socket overload has to agree with the JSON one on the same text.
        Assert.Equal(chips, Balance.In(SocketObject.FromJson(message))?.Chips);
    }
}
