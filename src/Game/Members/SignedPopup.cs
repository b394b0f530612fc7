using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Members;

/// <param name="Email">Empty if the player has connected the social network.</param>
/// <param name="Gift">The chips for the new account; null if there were none. They fly to the purse, unless it already shows them.</param>
public sealed record Signed(string Email, Reward? Gift) : IPopupArguments<SignedPopup>;

/// <summary>
/// Confirms that the player has connected an account, which opens their purse even if others play on the same computer.
/// </summary>
public sealed class SignedPopup : BasePopup<Signed>
{
    private static readonly Vector2 m_Gift = new(180, 134);

    protected override Node Build() => new PopupPanel(Text.Key("SIGNED"), Hide)
    {
        Size = new Vector2(920, 740),
        Y = -28,
        IsFromPembrik = true,
        Content =
        {
            new Showpiece(new Vector2(800, 326), new Image("account/book_closed", 270) { Rotation = 5, X = Arguments.Gift is null ? 0 : -190 }) { Y = 134 },
            new Column
            {
                Active = Arguments.Gift is not null,
                Position = m_Gift,
                Spacing = 6,
                Content =
                {
                    new Label(Text.Key("GIFT_FOR_YOU"), TextLook.Light, 30) { MaxWidth = 360 },
                    new Row { Spacing = 12, Content = { new Image("icons/chips", 64), new Label(Arguments.Gift?.Sum ?? "", TextLook.Hero, 64) } },
                },
            },
            new Label(
                Arguments.Email.Length > 0 ? Text.Key("NAME_IS_IN_BOOK", ("EMAIL", Arguments.Email)) : Text.Key("FACEBOOK_OPENS_PURSE"), TextLook.Read, 27)
            {
                Name = "Message", Y = -122, Size = new Vector2(760, 140), Wraps = true, LineHeight = 1.4f, Align = Anchors.Centre,
            },
            new Button("ui/btn_orange", Text.Key("SIGNED_THANKS"), Hide, 44) { Name = "ThankYouButton", Size = new Vector2(400, 116), Y = -262 },
        },
    };

    protected override void OnHidden()
    {
        if (Arguments.Gift is { Held: not null } gift) (gift with { From = m_Gift }).Fly();
    }
}
