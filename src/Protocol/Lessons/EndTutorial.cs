using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Lessons;

/// <summary>Stores that the player has seen the welcome to the game, so that it isn't shown again.</summary>
public sealed class EndTutorial : HttpRequest<TutorialEnded>
{
    public override string Path => "user/end-tutorial";
    public override Delivery Delivery => Delivery.Aside;
}

public sealed class TutorialEnded : HttpResult
{
    public override string Name => "EndTutorial";

    protected override void Fields(JsonKeys keys) { }
}
