using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Members;

namespace Quillfern.Game.Members;

/// <summary>Suggests the accounts that the player hasn't connected yet, and shows what they would protect.</summary>
public sealed class ConnectAccountPopup : BasePopup
{
    private static readonly Vector2 m_Left = new(-56, 0);

    protected override Node Build()
    {
        var user = UserManager.Instance.Information;
        var gift = ConnectAccountManager.Instance.SigningGift;
        var connected = ConnectProviderManager.Instance;
        return new PopupPanel(Text.Key("KEEP_WHAT_IS_YOURS"), Hide)
        {
            Size = new Vector2(1240, 780),
            Y = -12,
            Content =
            {
                new Frame("ui/frame_felt")
                {
                    Size = new Vector2(470, 630),
                    Position = new Vector2(-330, -14),
                    Clips = true,
                    Content =
                    {
                        new Node
                        {
                            Y = gift > 0 ? 72 : 0,
                            Content =
                            {
                                new Image("fx/rays", 520) { Light = true, Alpha = 0.4f },
                                new Image("fx/glow", 480) { Light = true, Tint = "#8FE0B090" },
                                new Image("account/book_closed", 380) { Y = -6 },
                            },
                        },
                        new Label(Amounts.Written(gift), TextLook.Hero, 72) { Active = gift > 0, Y = -188, MaxWidth = 430 },
                        new Label(Text.Key("CHIPS_FOR_SIGNING"), TextLook.Light, 28) { Active = gift > 0, Y = -252, MaxWidth = 430 },
                    },
                },
                new Label(connected.IsGuestAccount ? Text.Key("YOU_PLAY_AS_GUEST") : user.Name, TextLook.DarkBold, 42)
                { Pivot = Anchors.Left, Position = m_Left + new Vector2(0, 262), MaxWidth = 600 },
                new Label(Text.Key(connected.IsGuestAccount ? "CONNECT_ACCOUNT_MESSAGE" : "CONNECT_ONE_MORE"), TextLook.Read, 27)
                {
                    Pivot = Anchors.Top, Position = new Vector2(254, 226), Size = new Vector2(620, 0), Wraps = true, LineHeight = 1.4f, Align = Anchors.Left,
                },
                Kept("icons/chips", Text.Key("PURSE_OF_X_CHIPS", ("AMOUNT", Amounts.Written(user.Chips))), 64),
                Kept("icons/star", Text.Key("LEVEL_X_AND_CUPS", ("AMOUNT", user.Level.ToString(CultureInfo.InvariantCulture))), 2),
                Kept("icons/friends", Text.Key("FRIENDS_AND_LETTERS"), -60),
                new Row
                {
                    Size = new Vector2(620, 116),
                    Position = new Vector2(254, -172),
                    Spacing = 16,
                    Even = true,
                    FillsAcross = true,
                    Content =
                    {
                        new Button("ui/btn_orange", Text.Key("SIGN_WITH_EMAIL"), EmailClicked, 38)
                        { Name = "EmailButton", Icon = "icons/mail", Active = !connected.IsProviderConnected(EmailCredentials.PROVIDER) },
                        new Button("ui/btn_blue", Text.Key("CONNECT_FACEBOOK"), ConnectAccountManager.Instance.ConnectFacebook, 28)
                        { Name = "FacebookButton", Icon = "icons/friends", Active = connected.CanConnectFacebook },
                    },
                },
                new Button("ui/btn_naked_small", Text.Key("NOT_NOW"), Hide, 28)
                { Name = "LaterButton", Size = new Vector2(240, 76), Position = new Vector2(254, -288) },
            },
        };
    }

    private void EmailClicked()
    {
        Hide();
        PopupManager.Instance.Show(new EmailRegistration());
    }

    private static Row Kept(string icon, Text text, float y) => new()
    {
        Pivot = Anchors.Left,
        Position = m_Left + new Vector2(0, y),
        Spacing = 18,
        Content = { new Image(icon) { Size = new Vector2(50) }, new Label(text, TextLook.Dark, 28) { MaxWidth = 500 } },
    };
}
