using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hints;

namespace Quillfern.Game.Friends;

/// <summary>Shows the player's friend code, and briefly a confirmation when it has been copied.</summary>
public sealed class FriendCode : Label
{
    public FriendCode(float size) : base(FriendsManager.Instance.ReferrerKey, TextLook.DarkBold, size) => Name = "FriendCode";

    /// <summary>Builds a panel with the code, a button that explains its use, and one that copies it.</summary>
    public static Frame InWell()
    {
        var code = new FriendCode(30) { Pivot = Anchors.Left, Position = new Vector2(-148, -16), MaxWidth = 160 };
        return new("ui/frame_well")
        {
            Size = new Vector2(344, 96),
            Content =
            {
                new Label(Engine.Ui.Text.Key("YOUR_FRIEND_CODE"), TextLook.Faint, 24)
                { Pivot = Anchors.Left, Position = new Vector2(-148, 22), MaxWidth = 220 },
                code,
                new RoundButton("ui/btn_round_naked", "icons/help", static () => TipManager.Instance.ShowTip(TipId.FriendCode, force: true), 52)
                { Name = "FriendCodeHelpButton", Position = new Vector2(46, -17) },
                new RoundButton("ui/btn_round_blue", "icons/copy", code.Copy, 84) { Name = "CopyCodeButton", X = 124 },
            },
        };
    }

    public void Copy()
    {
        Stage.Current.Host.Clipboard = FriendsManager.Instance.ReferrerKey;
        SoundManager.Instance.PlaySound(SoundNames.SELECT);
        Run(SayCopied());
    }

    private IEnumerator SayCopied()
    {
        Text = Engine.Ui.Text.Key("COPIED");
        yield return new Seconds(1);
        Text = FriendsManager.Instance.ReferrerKey;
    }
}
