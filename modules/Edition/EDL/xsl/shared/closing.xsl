<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <!-- "Je soussigné(e) devoir…", where the company asks for it. A total below zero has no words, and no sentence. -->
  <xsl:template name="debt">
    <xsl:param name="words"/>
    <xsl:param name="ground"/>
    <xsl:if test="$edition/displayManuscriptAmount = 'true' and string($words)">
      <p class="debt">
        <xsl:text>Je soussigné(e) devoir la somme de </xsl:text>
        <xsl:apply-templates select="$words"/>
        <xsl:value-of select="concat(' ', $ground)"/>
      </p>
    </xsl:if>
  </xsl:template>

  <!-- The first table begins under the document's title, and the last leads to the signatures. Any other stays whole. -->
  <xsl:template name="tables">
    <xsl:param name="of"/>
    <xsl:for-each select="$of">
      <div class="part">
        <xsl:if test="position() != 1 and position() != last()">
          <xsl:attribute name="class">part whole</xsl:attribute>
        </xsl:if>
        <xsl:if test="position() != 1"><div class="hold"/></xsl:if>
        <xsl:apply-templates select="." mode="table"/>
      </div>
    </xsl:for-each>
  </xsl:template>

  <!-- Who signs, side by side. -->
  <xsl:template name="signatories">
    <div class="side">
      <xsl:choose>
        <xsl:when test="concat($record/tenantRepresentativeFirstName, $record/tenantRepresentativeLastName)">
          <p>Le représentant :</p>
          <p class="strong"><xsl:call-template name="representative-name"/></p>
        </xsl:when>
        <xsl:otherwise>
          <p>Le locataire :</p>
          <p class="strong"><xsl:call-template name="tenant-name"/></p>
        </xsl:otherwise>
      </xsl:choose>
    </div>
    <xsl:call-template name="inspector"/>
    <div class="clear"/>
  </xsl:template>

  <xsl:template name="representative-name">
    <xsl:call-template name="words">
      <xsl:with-param name="first" select="$record/tenantRepresentativeFirstName"/>
      <xsl:with-param name="second" select="$record/tenantRepresentativeLastName"/>
    </xsl:call-template>
  </xsl:template>

  <xsl:template name="inspector">
    <div class="side">
      <p>Le représentant <xsl:apply-templates select="$edition/company/libelle"/></p>
      <p class="strong">
        <xsl:call-template name="words">
          <xsl:with-param name="first" select="$edition/coworker/firstname"/>
          <xsl:with-param name="second" select="$edition/coworker/lastname"/>
        </xsl:call-template>
      </p>
    </div>
  </xsl:template>

  <xsl:template name="signatures">
    <div class="side signature">
      <xsl:choose>
        <xsl:when test="$edition/signatures/refused = 'true'">
          <p class="strong refusal">REFUS DU LOCATAIRE</p>
        </xsl:when>
        <xsl:when test="string($edition/signatures/tenant)">
          <img src="{$edition/signatures/tenant}" alt="la signature du locataire" width="200" height="200"/>
        </xsl:when>
      </xsl:choose>
    </div>
    <div class="side signature">
      <xsl:if test="string($edition/signatures/coworker)">
        <img src="{$edition/signatures/coworker}" alt="la signature du représentant" width="200" height="200"/>
      </xsl:if>
    </div>
    <div class="clear"/>
  </xsl:template>
</xsl:stylesheet>
