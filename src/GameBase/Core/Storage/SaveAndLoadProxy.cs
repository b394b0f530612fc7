using Quillfern.Engine;
using Quillfern.Engine.Storage;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.GameBase.Core.Storage;

/// <summary>
/// Stores settings, "seen" marks and counters for each player. The player's id is added to the key, so that two accounts on one device
/// never share values. Before the log-in, the id is -1. Values of the device itself belong in <see cref="Plain"/>.
/// </summary>
public sealed class SaveAndLoadProxy : Singleton<SaveAndLoadProxy>
{
    private StoredPreferences? m_Stored;

    /// <summary>The preferences without ids in their keys, for values that don't belong to a player.</summary>
    public StoredPreferences Plain => m_Stored ??= Open(Stage.Current.Host.DataFolder);

    /// <summary>Opens the preferences for code that runs before there is a stage.</summary>
    public static StoredPreferences Open(string folder) => new(Path.Combine(folder, "preferences.json"));

    public void Save(string key, string value) => Plain.Set(KeyOf(key), value);
    public string Load(string key, string otherwise = "") => Plain.Get(KeyOf(key), otherwise);

    public void SaveInt(string key, int value) => Plain.Set(KeyOf(key), value);
    public int LoadInt(string key, int otherwise = 0) => Plain.Get(KeyOf(key), otherwise);

    public void SaveLong(string key, long value) => Plain.Set(KeyOf(key), value);
    public long LoadLong(string key, long otherwise = 0) => Plain.Get(KeyOf(key), otherwise);

    public void SaveBool(string key, bool value) => Plain.Set(KeyOf(key), value ? 1 : 0);
    public bool LoadBool(string key, bool otherwise = false) => Plain.Get(KeyOf(key), otherwise ? 1 : 0) == 1;

    /// <summary>
    /// Returns whether a switch is on, for a screen that shows the switch. If the player hasn't chosen anything yet,
    /// <paramref name="first"/> is stored as their choice, because that is what they see.
    /// </summary>
    public bool ShowBool(string key, bool first)
    {
        if (!HasKey(key)) SaveBool(key, first);
        return LoadBool(key);
    }

    public bool HasKey(string key) => Plain.Has(KeyOf(key));
    public void Delete(string key) => Plain.Delete(KeyOf(key));

    protected override void OnCreate() => Hear(Stage.Current.Quitting, Flush);

    protected override void OnDestroy()
    {
        m_Stored?.Dispose();
    }

    private void Flush() => m_Stored?.Flush();

    private static string KeyOf(string key) => $"{key}_{(UserManager.HasInstance ? UserManager.Instance.Information.UserID : -1)}";
}
