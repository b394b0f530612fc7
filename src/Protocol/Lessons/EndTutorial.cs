using Quillfern.Protocol.Http;

namespace Quillfern.Protocol.Lessons;

/// <summary>The player has been welcomed: nobody shows him around again.</summary>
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
