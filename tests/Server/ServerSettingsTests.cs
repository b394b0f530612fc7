/*
 * Feeds ServerSettings.Read a settings.json that is well-formed JSON with unusable contents, such
 * as two coupons whose names differ only in case, and expects an ArgumentException whose message
 * starts with the file's full path.
 */
namespace Quillfern.Server.Tests;

public sealed class ServerSettingsTests
{
    [Theory]
    [InlineData("""{"developers":[1.5]}""")]
    [InlineData("""{"coupons":{"fern":[1],"FERN":[2]}}""")]
    public void Settings_that_make_no_sense_are_reported_with_the_name_of_their_file(string settings)
    {
        var folder = Directory.CreateTempSubdirectory("quillfern-settings-").FullName;
        var file = Path.Combine(folder, "settings.json");
        File.WriteAllText(file, settings);
        Assert.StartsWith(file, Assert.Throws<ArgumentException>(() => ServerSettings.Read(folder)).Message);
        Directory.Delete(folder, recursive: true);
    }
}
