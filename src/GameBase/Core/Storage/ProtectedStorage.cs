using System.Security.Cryptography;
using System.Text;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Storage;

namespace Quillfern.GameBase.Core.Storage;

/// <summary>
/// Stores one secret of the player, such as the credentials of their e-mail account, in a file that only its owner can read. The key for
/// its encryption is derived from the device's own secret, so a copy of this file or of the preferences alone opens nothing.
/// </summary>
public sealed class ProtectedStorage(string folder, string key)
{
    private const int NONCE_BYTES = 12;
    private const int TAG_BYTES = 16;
    private const int START = NONCE_BYTES + TAG_BYTES;

    private const string ENDING = ".secret";

    private readonly string m_File = Path.Combine(folder, key + ENDING);

    /// <summary>
    /// Stores the secret. If the file can't be written, for example because the disk is full, the player goes on without it and is asked
    /// again at the next start.
    /// </summary>
    public void Save(string secret)
    {
        if (Load() == secret) return;
        var text = Encoding.UTF8.GetBytes(secret);
        var bytes = new byte[START + text.Length];
        RandomNumberGenerator.Fill(bytes.AsSpan(0, NONCE_BYTES));
        using var cipher = Cipher();
        cipher.Encrypt(bytes.AsSpan(0, NONCE_BYTES), text, bytes.AsSpan(START), bytes.AsSpan(NONCE_BYTES, TAG_BYTES));
        try
        {
            // If the new secret can't be written, the old one must not stay, since it may belong to another player.
            Delete();
            SafeFile.Write(m_File, bytes, secret: true);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{m_File} can't be written: {fault.Message}");
        }
    }

    /// <summary>Returns the secret. Empty if there is none, or none that this device can decrypt.</summary>
    public string Load()
    {
        if (!File.Exists(m_File)) return "";
        try
        {
            var bytes = File.ReadAllBytes(m_File);
            if (bytes.Length < START) return "";
            var text = new byte[bytes.Length - START];
            using var cipher = Cipher();
            cipher.Decrypt(bytes.AsSpan(0, NONCE_BYTES), bytes.AsSpan(START), bytes.AsSpan(NONCE_BYTES, TAG_BYTES), text);
            return Encoding.UTF8.GetString(text);
        }
        catch (Exception fault) when (fault is CryptographicException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{m_File} can't be read on this device, so the player is asked again: {fault.Message}");
            return "";
        }
    }

    /// <summary>Deletes what this class has stored for any player on this device.</summary>
    public static void DeleteAll(string folder)
    {
        foreach (var file in Directory.GetFiles(folder, "*" + ENDING)) File.Delete(file);
    }

    public void Delete() => File.Delete(m_File);

    private AesGcm Cipher()
    {
        var secret = Encoding.UTF8.GetBytes(DeviceIdentity.Load(folder).GuestSecret);
        return new(HKDF.DeriveKey(HashAlgorithmName.SHA256, secret, 32, info: "protected storage"u8.ToArray()), TAG_BYTES);
    }
}
