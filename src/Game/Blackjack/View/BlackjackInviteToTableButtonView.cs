using System.Numerics;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;

namespace Quillfern.Game.Blackjack.View;

/// <summary>A free seat to which the player can invite friends.</summary>
internal sealed class BlackjackInviteToTableButtonView : Pressable, IFocus
{
    public BlackjackInviteToTableButtonView()
    {
        Size = new Vector2(114);
        Add(new Image("ui/seat_free", 154));
        Add(new Image("icons/plus", 46) { Alpha = 0.8f });
    }

    /// <summary>
    /// With the keyboard, free seats are reached last. The buttons for the player's answers come later in the tree, but the player needs
    /// them within seconds.
    /// </summary>
    bool IFocus.ComesLast => true;

    /// <summary>Shows the free seat again after somebody has left it.</summary>
    public void Appear(float scale)
    {
        Scale = Vector2.Zero;
        this.TweenScale(scale, 0.33f, Ease.OutBack).Delay(0.5f).Replacing();
    }

    protected override void OnPress() => PopupEvents.OnInviteFriends.Raise();
}
