using System.Globalization;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Loading;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Members;

/// <summary>Changes the player's name, and remembers the names of all players on this device.</summary>
public sealed class NameKeeper : PlayerManager<NameKeeper>
{
    /// <summary>Key of a player's name. The stored names let the user choose between the guests of this device.</summary>
    private const string NAME = "playerName";

    private long m_NextNameChangeAllowedTime;

    /// <summary>Whether the server refuses this player any new name. It is asked again after a restart of the game.</summary>
    public bool IsDisabled { get; private set; }

    /// <summary>Seconds until the player may change their name; 0 if they may now.</summary>
    public long SecondsUntilChange => m_NextNameChangeAllowedTime == 0
        ? 0 : TimeManager.Instance.SecondsUntil(m_NextNameChangeAllowedTime + 1);

    /// <summary>
    /// Returns the name that a player had when they last played on this device. If it is unknown, returns a name with the player's id.
    /// </summary>
    public static Text NameOf(int player) => SaveAndLoadProxy.Instance.Plain.Get($"{NAME}_{player}", "") is { Length: > 0 } name
        ? name
        : Text.Key("GUEST_X", ("ID", player.ToString(CultureInfo.InvariantCulture)));

    /// <summary>Changes the player's name. Returns null if there was no answer, or a refusal that has shown its own message.</summary>
    public async Task<CharacterChanged?> Change(string name)
    {
        var reply = await ExternalCommunicationManager.Instance.Ask(new ChangeCharacter { Nickname = name });
        if (IsDestroyed) return null;
        if (reply.Error?.MessageCode == RefusalCodes.NAME_FIXED) IsDisabled = true;
        if (!reply.IsResult(out var changed)) return null;
        m_NextNameChangeAllowedTime = changed.NextNameChangeAllowed;
        if (!changed.NameAllowed) return changed;
        UserManager.Instance.Information.Name = name;
        SaveAndLoadProxy.Instance.Save(NAME, name);
        UserEvents.OnNameChanged.Raise(UserManager.Instance.Information.UserID, name);
        PopupManager.Instance.ShowMessage(Text.Key("NAME_CHANGED"), Text.Key("NAME_CHANGED_TO", ("NICKNAME", name)));
        return changed;
    }

    protected override void OnCreate() => Hear(LoadEvents.OnGameDataRead, Apply);

    private void Apply(GameData data)
    {
        m_NextNameChangeAllowedTime = HttpRecord.Read<MemberData>(data.All).NextNameChangeAllowed;
        SaveAndLoadProxy.Instance.Save(NAME, UserManager.Instance.Information.Name);
    }
}
