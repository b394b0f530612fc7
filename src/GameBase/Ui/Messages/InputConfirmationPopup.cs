using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <param name="WordToVerify">The word that the player must type, exactly as it is, including capitals.</param>
/// <param name="Confirm">Runs when the player has confirmed. The button stays locked until the task has ended.</param>
public sealed record ConfirmInput(
    Text Title, Text Headline, Text Message, string WordToVerify, Text ConfirmText, Text CancelText, string Picture, Func<Task> Confirm)
    : IPopupArguments<InputConfirmationPopup>;

/// <summary>Asks the player to type a word before they do something that can't be undone.</summary>
public sealed class InputConfirmationPopup : BasePopup<ConfirmInput>
{
    protected override Node Build()
    {
        var confirm = new Button("ui/btn_red", Arguments.ConfirmText, Confirm, 42)
        {
            Name = "ConfirmButton",
            Size = new Vector2(390, 112),
            Position = new Vector2(205, -224),
            Interactable = Arguments.WordToVerify.Length == 0,
        };
        var field = new TextField(Arguments.WordToVerify) { Name = "WordToVerify", Size = new Vector2(520, 92), Y = -56 };
        field.Changed += written => confirm.Interactable = written == Arguments.WordToVerify;
        field.Submitted += _ =>
        {
            if (confirm.IsReady) confirm.Press();
        };
        return new PopupPanel(Arguments.Title, Hide)
        {
            Size = new Vector2(920, 660),
            Y = -12,
            Content =
            {
                new Image(Arguments.Picture, 210) { Position = new Vector2(-292, 148) },
                new Label(Arguments.Headline, TextLook.DarkBold, 40) { Pivot = Anchors.Left, Position = new Vector2(-150, 190), MaxWidth = 540 },
                new Label(Arguments.Message, TextLook.Read, 28)
                {
                    Pivot = Anchors.Top, Position = new Vector2(110, 154), Size = new Vector2(520, 0), Wraps = true, LineHeight = 1.35f, Align = Anchors.Left,
                },
                field,
                new Button("ui/btn_naked", Arguments.CancelText, Hide, 42)
                { Name = "CancelButton", Size = new Vector2(390, 112), Position = new Vector2(-205, -224) },
                confirm,
            },
        };
    }

    protected override void OnAppeared() => Stage.Current.Keyboard.Focus(Find("WordToVerify"));

    private Task Confirm() => Arguments.Confirm();
}
