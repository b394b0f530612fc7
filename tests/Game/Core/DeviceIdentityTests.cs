/*
 * Checks how the device's identity and a stored password survive damage, locks and failed writes.
 * DeviceIdentity.Load keeps the identity in two files, and one readable file is enough to get the
 * same secret back. Each test works in its own temporary folder, which Dispose deletes.
 */
using Quillfern.GameBase.Core.Storage;

namespace Quillfern.Game.Tests.Core;

public sealed class DeviceIdentityTests : IDisposable
{
    private readonly string m_Folder = Directory.CreateTempSubdirectory("quillfern-identity-").FullName;

    private string Identity => Path.Combine(m_Folder, "identity.json");

    [Fact]
    public void The_secret_stays_the_same_and_only_its_owner_can_read_it()
    {
        var made = DeviceIdentity.Load(m_Folder);
        Assert.Equal(made.GuestSecret, DeviceIdentity.Load(m_Folder).GuestSecret);
        if (!OperatingSystem.IsWindows()) Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Identity));
    }

    [Theory]
    [InlineData("")]
    [InlineData("{}")]
    [InlineData("""{"deviceId":"desk-1","guestSecret":""}""")]
    [InlineData("""{"deviceId":7,"guestSecret":"abc"}""")]
    public void A_damaged_file_is_put_aside_and_replaced(string text)
    {
        File.WriteAllText(Identity, text);
        var made = DeviceIdentity.Load(m_Folder);
        // The damaged text is kept beside the new file, and ReplacesLost tells that an identity
        // was there before.
        Assert.Equal((64, text), (made.GuestSecret.Length, File.ReadAllText(Identity + ".unreadable")));
        Assert.True(made.ReplacesLost);

        // The identity is now stored in two files. If one of them is damaged, the other one is enough.
        foreach (var damaged in (string[])["identity.json", "spare.identity.json"])
        {
            // Each pass damages one file, so the load in the first pass must also repair
            // identity.json. Otherwise both would be unreadable in the second pass and a new
            // secret would be made.
            File.WriteAllText(Path.Combine(m_Folder, damaged), text);
            Assert.Equal((made.GuestSecret, false), (DeviceIdentity.Load(m_Folder).GuestSecret, DeviceIdentity.Load(m_Folder).IsNew));
        }
    }

    [Fact]
    public void While_another_program_locks_one_of_the_files_the_other_one_is_enough()
    {
        var made = DeviceIdentity.Load(m_Folder);
        // Only Windows refuses to move a locked file, so something else has to be in the way here.
        foreach (var file in Directory.GetFiles(m_Folder)) Directory.CreateDirectory(file + ".unreadable");
        using (Lock(Identity)) Assert.Equal(made.GuestSecret, DeviceIdentity.Load(m_Folder).GuestSecret);
        // With both files locked, Load must throw rather than make a new identity, which would
        // cost the player the guest account. The load after the locks are gone shows that the old
        // secret is still there.
        using (Lock(Identity))
        using (Lock(Path.Combine(m_Folder, "spare.identity.json"))) Assert.Throws<IOException>(() => DeviceIdentity.Load(m_Folder));
        Assert.Equal(made.GuestSecret, DeviceIdentity.Load(m_Folder).GuestSecret);

        static FileStream Lock(string file) => new(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
    }

    [Fact]
    public void A_password_that_can_not_be_stored_leaves_none_of_another_player_behind()
    {
        var storage = new ProtectedStorage(m_Folder, "password");
        storage.Save("Ada's");
        Assert.Equal("Ada's", storage.Load());
        // A directory with the name of the file that is written first makes each later save fail.
        // Saving the same password again may keep what is stored, but a failed save of another one
        // must clear it, so that Bea never gets Ada's.
        Directory.CreateDirectory(Path.Combine(m_Folder, "password.secret.new"));
        storage.Save("Ada's");
        Assert.Equal("Ada's", storage.Load());
        storage.Save("Bea's");
        Assert.Equal("", storage.Load());
    }

    public void Dispose() => Directory.Delete(m_Folder, recursive: true);
}
