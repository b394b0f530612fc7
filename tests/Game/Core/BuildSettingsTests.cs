/*
 * Checks how BuildSettings.Read treats a build's folder: null without a settings file, a
 * configuration for a valid one, a FormatException for one it can't accept. xUnit creates a new
 * instance for each case, so each has its own temporary folder, which Dispose deletes.
 */
using Quillfern.GameBase.Core.Configuration;

namespace Quillfern.Game.Tests.Core;

public sealed class BuildSettingsTests : IDisposable
{
    private readonly string m_Folder = Directory.CreateTempSubdirectory("quillfern-settings-").FullName;

    [Fact]
    public void A_build_plays_with_the_servers_that_its_file_names()
    {
        Assert.Null(BuildSettings.Read(m_Folder));
        Write("""{"environment":"live","api":"https://play.example/api/","ping":"https://play.example/check.txt"}""");
        var config = BuildSettings.Read(m_Folder)!;
        Assert.Equal((true, "https://play.example/api/", null), (config.Release, config.ApiUrl, config.ServerCertificate));
    }

    /// <summary>
    /// The first case differs from a valid file only by http in the api address. Enum.TryParse
    /// takes any number and also lists with commas, so a plain parse of the environment would not
    /// be enough to refuse "7".
    /// </summary>
    [Theory]
    [InlineData("""{"environment":"live","api":"http://play.example/api/","ping":"https://play.example/check.txt"}""")]
    [InlineData("""{"environment":"moon","api":"https://play.example/api/","ping":"https://play.example/check.txt"}""")]
    [InlineData("""{"environment":"7","api":"https://play.example/api/","ping":"https://play.example/check.txt"}""")]
    [InlineData("""{"environment":"Live,Test","api":"https://play.example/api/","ping":"https://play.example/check.txt"}""")]
    [InlineData("nothing")]
    public void A_settings_file_without_a_valid_server_is_an_error(string text)
    {
        Write(text);
        Assert.Throws<FormatException>(() => BuildSettings.Read(m_Folder));
    }

    public void Dispose() => Directory.Delete(m_Folder, recursive: true);

    private void Write(string text) => File.WriteAllText(Path.Combine(m_Folder, BuildSettings.FILE), text);
}
