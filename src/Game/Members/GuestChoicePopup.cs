using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Members;

public sealed record GuestChoice(IReadOnlyList<KnownGuest> Guests, Action<KnownGuest> Choose) : IPopupArguments<GuestChoicePopup>;

/// <summary>Asks the player which of this computer's guests they are.</summary>
public sealed class GuestChoicePopup : BasePopup<GuestChoice>
{
    protected override Node Build()
    {
        var guests = new Column { Padding = new Edges(72, 104, 72, 56), Spacing = 20 };
        foreach (var guest in Arguments.Guests)
            guests.Add(new Button("ui/btn_naked", Text.Key("GO_ON_AS_X", ("NAME", NameKeeper.NameOf(guest.Player))), () => Choose(guest), 34)
            {
                Name = $"Guest{guest.Player}",
                Size = new Vector2(640, 108),
            });
        return new PopupPanel(Text.Key("CHOOSE_PROFILE"), Hide) { Size = new Vector2(784, 0), Content = { guests } };
    }

    private void Choose(KnownGuest guest)
    {
        Hide();
        Arguments.Choose(guest);
    }
}
