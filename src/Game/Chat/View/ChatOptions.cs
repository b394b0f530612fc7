using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Friends;
using Quillfern.Game.Profiles;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Configuration;

namespace Quillfern.Game.Chat;

/// <summary>The menu of a conversation, for example to mute somebody. Closes when the player presses Escape or something else.</summary>
internal sealed class ChatOptions : Frame
{
    private const float WIDTH = 300;

    private IDisposable? m_Escape;

    /// <param name="friend">The friend in a private conversation. Null at a table, where several players talk.</param>
    public ChatOptions(Speaker? friend) : base("ui/balloon")
    {
        (Pivot, Layer) = (Anchors.TopRight, UiLayers.Popups);
        var rows = new Column { Padding = 16 };
        if (friend is not null)
        {
            var isMuted = MuteList.Instance.IsPlayerMuted(friend.UserId);
            rows.Add(Row("icons/person", Text.Key("PROFILE"), () => PopupManager.Instance.Show(new PlayerToSee(friend.UserId))));
            rows.Add(Row("icons/mute", Text.Key(isMuted ? "UNMUTE" : "MUTE"), () => MuteList.Instance.AskToChange(friend.UserId, friend.Name)));
            rows.Add(Row("icons/warning", Text.Key("REPORT"), new PlayerToReport(ProfileOf(friend), "").Ask));
        }
        rows.Add(Row("icons/door", Text.Key("HOUSE_RULES"), OpenHouseRules));
        Size = new Vector2(WIDTH + 32, rows.PreferredSize.Y);
        Add(new Blocker(pressed: Destroy) { Size = new Vector2(8000) });
        Add(rows);
    }

    protected override void OnEnable() => m_Escape = Stage.Current.Keyboard.OnEscape(Destroy);
    protected override void OnDisable() => m_Escape?.Dispose();

    public static void OpenHouseRules() =>
        ApplicationManager.Instance.OpenUrl(DataPairManager.Instance.GetString(CommonSettings.HOUSE_RULES, removeBackslash: true));

    private static PlayerProfile ProfileOf(Speaker friend) =>
        new() { UserId = friend.UserId, Name = friend.Name, Level = friend.Level, Avatar = friend.Picture };

    private BalloonLine Row(string icon, Text text, Action press) => new(icon, text, WIDTH, () =>
    {
        Destroy();
        press();
    });
}
