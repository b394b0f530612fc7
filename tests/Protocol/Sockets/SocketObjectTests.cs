/*
 * Checks the typed getters of SocketObject and its conversion from and to JSON. A getter returns a
 * default for an absent key but throws if the value has another type.
 */
using Quillfern.Protocol.Sockets;

namespace Quillfern.Protocol.Tests.Sockets;

public class SocketObjectTests
{
    [Fact]
    public void Types_are_strict_and_absent_keys_have_defaults()
    {
        var payload = new SocketObject { ["int"] = 5, ["text"] = "5", ["none"] = (string?)null };
        // A key that holds null counts as absent, so the default of -1 applies to it too.
        Assert.Equal((5, 0, -1, -1), (payload.Int("int"), payload.Int("other"), payload.Int("other", -1), payload.Int("none", -1)));
        Assert.Equal(("", null), (payload.Text("none"), payload.Object("other")));
        // An int isn't widened to a long, nor is text parsed as a number.
        Assert.Throws<SocketDataException>(() => payload.Long("int"));
        Assert.Throws<SocketDataException>(() => payload.Int("text"));
        Assert.Throws<SocketDataException>(() => payload.Text("int"));
        Assert.Equal(WireType.Int, payload.TypeOf("int"));
    }

    [Fact]
    public void Json_keeps_every_digit_both_ways()
    {
        const string TEXT = """{"most":9223372036854775807,"small":-3,"real":1.5,"list":[true,null,{"a":"b <é>"}]}""";
        var payload = SocketObject.FromJson(TEXT);
        Assert.Equal((long.MaxValue, -3), (payload.Long("most"), payload.Int("small")));
        // A whole number is wanted, so the rest is cut off.
        Assert.Equal((1, 1.5), (payload.Int("real"), payload.Double("real")));
        // Compared as text, so the order of the keys and the unescaped é and < count as well.
        Assert.Equal(TEXT, payload.ToJson());
    }

    /// <summary>
    /// The outermost value has to be an object. A lone half of a surrogate pair is refused even in
    /// a key, since it stands for no character.
    /// </summary>
    [Theory]
    [InlineData("[]")]
    [InlineData("{")]
    [InlineData("""{"half a character":"\ud800"}""")]
    public void Text_that_is_no_object_is_refused(string text) => Assert.Throws<SocketDataException>(() => SocketObject.FromJson(text));
}
