using Quillfern.Protocol.Members;

namespace Quillfern.Protocol.Tests.Members;

public sealed class EmailCredentialsTests
{
    /// <summary>A colon would end the address early where it is sent together with the password.</summary>
    [Theory]
    [InlineData("pip@fern.example", true)]
    [InlineData(" pip@fern.example", false)]
    [InlineData("Pip <pip@fern.example>", false)]
    [InlineData("\"pip:fern\"@fern.example", false)]
    [InlineData("pip", false)]
    [InlineData("", false)]
    public void E_mail_addresses(string text, bool valid) => Assert.Equal(valid, EmailCredentials.IsValidEmail(text));
}
