/*
 * Checks that the rack of letters keeps its order while the pointer aims at it, so that a new
 * message can't slide another letter under the press. The message arrives either between press and
 * release or before both, and the conversation's head tells which letter was opened. Moving the
 * pointer away lets the rack sort itself.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.Game.Chat;
using Quillfern.GameBase.Core.Clock;
using Quillfern.Protocol.Chat;

namespace Quillfern.Game.Tests.Chat;

public sealed class LetterRackTests : StageTest
{
    private const int MARIGOLD = 2001, OSKAR = 2002, CAGRI = 2004;

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_press_opens_the_letter_that_the_player_has_aimed_at_although_another_one_has_arrived(bool isPressed)
    {
        ShowExhibit("ChatPopup", "Private");
        Wait(2);
        // Taken once, before the message arrives: looking the letter up again for each event would
        // follow it and hide a shift.
        var place = Stage.Screen.ToPixels(Letter(CAGRI).ToWorld(Letter(CAGRI).Box.Centre));
        Post(InputKind.Move);
        if (isPressed) Post(InputKind.Down);
        // A time 100,000 seconds ahead makes this the newest message, so Oskar belongs on top once
        // sorting resumes.
        MessagingManager.Instance.AddMessage(OSKAR, Channel.Private, new Message("Ahoy!", MessageType.Free)
        { Sender = OSKAR, Timestamp = TimeManager.Instance.GetLongServerTimeSeconds() + 100_000 });
        Wait(0.5f);
        if (!isPressed)
        {
            // The new line is shown at once.
            Assert.Contains(Letter(OSKAR).Find<Label>(), static label => label.Shown == "Ahoy!");
            Post(InputKind.Down);
        }
        Post(InputKind.Up);
        Assert.Contains(Stage.Root.Find("ConversationHead")!.Find<Label>(), static label => label.Shown.Contains("Çağrı", StringComparison.Ordinal));

        Stage.Pointer.Post(new InputEvent(InputKind.Move, Vector2.Zero));
        Wait(0.1f);
        Assert.Equal([OSKAR, MARIGOLD, CAGRI], new[] { MARIGOLD, OSKAR, CAGRI }.OrderByDescending(friend => Letter(friend).WorldPosition.Y));

        void Post(InputKind kind)
        {
            Stage.Pointer.Post(new InputEvent(kind, place) { Button = kind == InputKind.Move ? 0 : 1 });
            Step();
        }
    }

    private Node Letter(int friend) => Stage.Root.Find($"Letter {friend}")!;
}
